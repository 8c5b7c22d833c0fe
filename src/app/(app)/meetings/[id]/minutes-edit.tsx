import { useLocalSearchParams } from 'expo-router';
import { MinutesEditor } from '@/features/meetings/minutes/minutes-editor';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <MinutesEditor id={id} />;
}
