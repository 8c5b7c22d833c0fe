import { useLocalSearchParams } from 'expo-router';
import { GroupSettingsScreen } from '@/features/conversations/group-settings-screen';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <GroupSettingsScreen groupId={id} />;
}
