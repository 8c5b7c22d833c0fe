import { useLocalSearchParams } from 'expo-router';
import { NewItemSheet } from '@/features/schedule/new-item-sheet';

export default function Route() {
  const { day } = useLocalSearchParams<{ day?: string }>();
  return <NewItemSheet day={day} />;
}
