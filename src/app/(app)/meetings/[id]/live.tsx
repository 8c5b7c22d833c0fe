import { useLocalSearchParams } from 'expo-router';
import { LiveMeetingScreen } from '@/features/meetings/recording/live-screen';

export default function Route() {
  const { id, start } = useLocalSearchParams<{ id: string; start?: string }>();
  return <LiveMeetingScreen id={id} start={start === '1'} />;
}
