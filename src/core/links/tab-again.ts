import { useNavigation } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { SECOND_TAP_MS } from '@/platform/one-tap';

type Tab = { addListener: (event: 'tabPress', onPress: () => void) => () => void; isFocused: () => boolean };

/** Calls the handler when somebody presses the tab on which they are already, and not for the second tap of a finger that taps twice. */
export function useTabAgain(handler: () => void): void {
  const tab = useNavigation<Tab>();
  const onAgain = useEffectEvent(handler);
  useEffect(() => {
    // A tab is there from its first press on.
    let lastAt = performance.now();
    return tab.addListener('tabPress', () => {
      const isSecondTap = performance.now() - lastAt < SECOND_TAP_MS;
      lastAt = performance.now();
      if (!isSecondTap && tab.isFocused()) onAgain();
    });
  }, [tab]);
}
