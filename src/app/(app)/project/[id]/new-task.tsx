import { useLocalSearchParams } from 'expo-router';
import { NewSpaceTask } from '@/features/spaces/tasks/new-space-task';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <NewSpaceTask id={id} />;
}
