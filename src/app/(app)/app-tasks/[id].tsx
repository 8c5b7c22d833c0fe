import { useLocalSearchParams } from 'expo-router';
import { AppTaskScreen } from '@/features/apps/app-task-screen';

export default function Route() {
  const { id = '' } = useLocalSearchParams<{ id: string }>();
  return <AppTaskScreen id={id} />;
}
