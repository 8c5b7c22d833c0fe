import { useLocalSearchParams } from 'expo-router';
import { SpaceTasksScreen } from '@/features/spaces/tasks/tasks-screen';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <SpaceTasksScreen id={id} />;
}
