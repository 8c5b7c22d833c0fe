import { useLocalSearchParams } from 'expo-router';
import { NewSchedule } from '@/features/schedule/entry/entry-screens';

export default function Route() {
  const { day } = useLocalSearchParams<{ day?: string }>();
  return <NewSchedule day={day} />;
}
