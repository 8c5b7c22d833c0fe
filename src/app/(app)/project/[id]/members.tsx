import { useLocalSearchParams } from 'expo-router';
import { SpaceMembersScreen } from '@/features/spaces/members/members-screen';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <SpaceMembersScreen id={id} />;
}
