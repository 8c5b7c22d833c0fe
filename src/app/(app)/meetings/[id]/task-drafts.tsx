import { useLocalSearchParams } from 'expo-router';
import { MeetingTasks } from '@/features/meetings/tasks/meeting-tasks';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <MeetingTasks id={id} />;
}
