import { useLocalSearchParams } from 'expo-router';
import { TaskRequestDetail } from '@/features/tasks/request/request-detail';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <TaskRequestDetail id={id} />;
}
