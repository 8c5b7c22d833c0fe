import { useLocalSearchParams } from 'expo-router';
import { FilePreviewScreen } from '@/features/files/preview/file-preview-screen';

export default function Route() {
  const { id = '', name, approval } = useLocalSearchParams<{ id: string; name?: string; approval?: string }>();
  return <FilePreviewScreen id={id} name={name || undefined} approvalId={approval || undefined} />;
}
