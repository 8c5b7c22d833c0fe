import { useLocalSearchParams } from 'expo-router';
import { ScheduleDetail } from '@/features/schedule/detail/schedule-detail';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <ScheduleDetail id={id} />;
}
