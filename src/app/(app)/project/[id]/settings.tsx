import { useLocalSearchParams } from 'expo-router';
import { SpaceSettingsScreen } from '@/features/spaces/settings/settings-screen';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <SpaceSettingsScreen id={id} />;
}
