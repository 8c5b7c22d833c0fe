import { useLocalSearchParams, useNavigation } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';

/** Hands over what the route brings along and takes it out of the route, so that it counts once. True until then. */
export function useOneTimeParam(name: string, ready: boolean, take: (value: string) => void): boolean {
  // The router's own function would reach whatever screen is on top.
  const navigation = useNavigation<{ setParams: (params: Record<string, undefined>) => void }>();
  const value = useLocalSearchParams()[name];
  const text = typeof value === 'string' ? value : '';
  const [taken, setTaken] = useState('');
  const onTake = useEffectEvent(take);
  useEffect(() => {
    // The next time may bring the same.
    if (!text) setTaken('');
    if (!ready || !text) return;
    onTake(text);
    setTaken(text);
    // A screen that the app starts with can't change its route before everything around it stands.
    setTimeout(() => navigation.setParams({ [name]: undefined }));
  }, [name, ready, text, navigation]);
  return text !== taken && text !== '';
}
