import { useEffect } from 'react';

let open = 0;

/** Whether a sheet, a menu or a page lies in a window of its own, which covers every screen. */
export const windowOnScreen = (): boolean => open > 0;

/** Counts a window for as long as it is there. */
export function useOpenWindow(isOpen: boolean): void {
  useEffect(() => {
    if (!isOpen) return;
    open += 1;
    return () => {
      open -= 1;
    };
  }, [isOpen]);
}
