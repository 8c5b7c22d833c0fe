import { useState } from 'react';

/**
 * What a sheet is about, and whether it is open. With `key` as its key it is made anew at each opening, so that nothing
 * is left of what was entered before; what it shows stays while it slides away.
 */
export function useSheet<Subject>() {
  const [state, setState] = useState<{ subject: Subject | null; visible: boolean; key: number }>({
    subject: null,
    visible: false,
    key: 0,
  });
  return {
    ...state,
    open: (subject: Subject) => setState(({ key }) => ({ subject, visible: true, key: key + 1 })),
    close: () => setState((now) => ({ ...now, visible: false })),
  };
}
