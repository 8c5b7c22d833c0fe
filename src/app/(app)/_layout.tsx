import { Stack } from 'expo-router';

export default function Route() {
  return <Stack />;
}
