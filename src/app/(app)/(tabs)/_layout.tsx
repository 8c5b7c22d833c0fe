import { Tabs } from 'expo-router';

export default function Route() {
  return <Tabs />;
}
