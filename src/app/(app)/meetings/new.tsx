import { useLocalSearchParams } from 'expo-router';
import { NewMeeting } from '@/features/meetings/new/new-meeting';

export default function Route() {
  const { day } = useLocalSearchParams<{ day?: string }>();
  return <NewMeeting day={day} />;
}
