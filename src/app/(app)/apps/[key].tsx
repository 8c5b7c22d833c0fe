import { useLocalSearchParams } from 'expo-router';
import { AppPageScreen } from '@/features/apps/app-page-screen';

export default function Route() {
  const { key = '', r } = useLocalSearchParams<{ key: string; r?: string }>();
  return <AppPageScreen appKey={key} route={r || null} />;
}
