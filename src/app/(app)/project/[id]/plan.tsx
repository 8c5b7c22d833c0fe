import { useLocalSearchParams } from 'expo-router';
import { SpacePlanScreen } from '@/features/spaces/plan/plan-screen';

export default function Route() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <SpacePlanScreen id={id} />;
}
