import { useLocalSearchParams } from 'expo-router';
import { MeetingCallScreen } from '@/features/meetings/room/call-screen';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <MeetingCallScreen id={id} />;
}
