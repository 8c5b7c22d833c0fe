import { router, useIsFocused, useNavigation, usePathname } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useEffectEvent, useRef } from 'react';
import { holdBrowserBack } from '@/platform/browser-back';
import { confirmLeave } from '@/ui';

type Leaving = {
  isNew?: boolean;
  /** They have given up what was written. */
  onGivenUp?: () => void;
};

/** Asks before a screen goes with what was written on it. What it gives lets the next leaving pass, after a save. */
export function useLeaveGuard(hasChanges: boolean, { isNew, onGivenUp }: Leaving = {}): () => void {
  const navigation = useNavigation();
  const isFree = useRef(false);
  const ask = async (leave: () => void) => {
    // Saved while the question was open, it has led on to another screen, which must stay.
    if (!(await confirmLeave({ isNew })) || isFree.current) return;
    isFree.current = true;
    onGivenUp?.();
    leave();
  };
  usePreventRemove(hasChanges, ({ data: { action } }) => {
    const leave = () => navigation.dispatch(action);
    if (isFree.current) leave();
    else void ask(leave);
  });

  const pathname = usePathname();
  const isHeld = useIsFocused() && hasChanges;
  const onBrowserBack = useEffectEvent(() => void ask(() => router.back()));
  useEffect(() => (isHeld ? holdBrowserBack(pathname, onBrowserBack) : undefined), [isHeld, pathname]);
  return () => {
    isFree.current = true;
  };
}
