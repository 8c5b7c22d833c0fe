import { useNavigation } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

type Tab = { addListener: (event: 'tabPress', onPress: () => void) => () => void; isFocused: () => boolean };

/** Calls the handler when somebody presses the tab on which they are already. */
export function useTabAgain(handler: () => void): void {
  const tab = useNavigation<Tab>();
  const onAgain = useEffectEvent(handler);
  useEffect(() => tab.addListener('tabPress', () => tab.isFocused() && onAgain()), [tab]);
}
