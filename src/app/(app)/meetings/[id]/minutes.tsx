import { useLocalSearchParams } from 'expo-router';
import { MinutesPage } from '@/features/meetings/minutes/minutes-page';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <MinutesPage id={id} />;
}
