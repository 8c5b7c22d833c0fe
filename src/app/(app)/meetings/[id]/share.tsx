import { useLocalSearchParams } from 'expo-router';
import { ShareViewerScreen } from '@/features/meetings/room/share-viewer';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <ShareViewerScreen id={id} />;
}
