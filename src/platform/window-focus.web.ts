import { useEffect, useState } from 'react';

/** Spread on what stands first in a window, its title: that has the focus when it opens, unless a field asks for it. */
export const startsWindow = {
  tabIndex: -1 as const,
  ref: (start: unknown) => {
    if (!(start instanceof HTMLElement)) return;
    const window = start.closest('[aria-modal]');
    if (!window?.contains(document.activeElement)) start.focus();
  },
};

/** For a window: what had the focus before gets it back. */
export function useFocusBack(): void {
  const [opener] = useState(() => document.activeElement);
  useEffect(
    () => () => {
      if (opener instanceof HTMLElement) opener.focus();
    },
    [opener],
  );
}
