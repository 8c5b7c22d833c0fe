import { useLocalSearchParams } from 'expo-router';
import { GroupSettingsScreen } from '@/features/conversations/groups/group-settings-screen';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <GroupSettingsScreen groupId={id} />;
}
