import { useLocalSearchParams } from 'expo-router';
import { TaskDetail } from '@/features/tasks/detail/task-detail';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <TaskDetail id={id} />;
}
