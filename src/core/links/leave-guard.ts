import { useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useRef } from 'react';
import { confirmLeave } from '@/ui';

/** Asks before a screen goes with what was written on it. What it gives lets the next leaving pass, after a save. */
export function useLeaveGuard(hasChanges: boolean, kind?: { isNew: boolean }): () => void {
  const navigation = useNavigation();
  const isSaved = useRef(false);
  usePreventRemove(hasChanges, ({ data: { action } }) => {
    const leave = () => navigation.dispatch(action);
    if (isSaved.current) return leave();
    // Saved while the question was open, it has led on to another screen, which must stay.
    void confirmLeave(kind).then((isSure) => isSure && !isSaved.current && leave());
  });
  return () => {
    isSaved.current = true;
  };
}
