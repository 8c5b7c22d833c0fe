import { useLocalSearchParams } from 'expo-router';
import { MeetingDetail } from '@/features/meetings/detail/meeting-detail';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <MeetingDetail id={id} />;
}
