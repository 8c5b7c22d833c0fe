import { useCallback, useEffect, useRef } from 'react';

/** Returns what runs the latest of the functions given, and is always the same: nothing draws again for it. */
export function useSteady<Args extends unknown[]>(run: (...args: Args) => void): (...args: Args) => void {
  const latest = useRef(run);
  useEffect(() => {
    latest.current = run;
  });
  return useCallback((...args: Args) => latest.current(...args), []);
}
