import { useEffect, useEffectEvent } from 'react';

const open: (() => void)[] = [];

/** Whether a sheet, a menu or a page lies in a window of its own, which covers every screen. */
export const windowOnScreen = (): boolean => open.length > 0;

/** Asks each open window to close, as the back key does. One with words in it may ask first, and stay. */
export function closeWindows(): void {
  for (const close of open.toReversed()) close();
}

/** Counts a window for as long as it is there. */
export function useOpenWindow(isOpen: boolean, onClose: () => void): void {
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!isOpen) return;
    const own = () => close();
    open.push(own);
    return () => {
      open.splice(open.indexOf(own), 1);
    };
  }, [isOpen]);
}
