import { useEffect, useState } from 'react';
import { create } from 'zustand';

/** The windows that can show a notice, from back to front. */
const useHosts = create<readonly symbol[]>(() => []);

export const hasNoticeHost = (): boolean => useHosts.getState().length > 0;

/** Counts the calling host as one, and tells whether it is the one that people see. */
export function useNoticesInFront(isRoot: boolean): boolean {
  const [host] = useState(() => Symbol());
  useEffect(() => {
    // What covers the root may be there before it.
    useHosts.setState((others) => (isRoot ? [host, ...others] : [...others, host]), true);
    return () => useHosts.setState((hosts) => hosts.filter((one) => one !== host), true);
  }, [host, isRoot]);
  return useHosts((hosts) => hosts.at(-1) === host);
}
