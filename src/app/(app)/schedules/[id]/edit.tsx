import { useLocalSearchParams } from 'expo-router';
import { EditSchedule } from '@/features/schedule/entry/entry-screens';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <EditSchedule id={id} />;
}
