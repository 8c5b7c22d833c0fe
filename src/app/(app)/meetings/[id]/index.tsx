import { useLocalSearchParams } from 'expo-router';
import { useLoneScreen } from '@/core/links/lone-screen';
import { MeetingDetail } from '@/features/meetings/detail/meeting-detail';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  useLoneScreen();
  return <MeetingDetail id={id} />;
}
