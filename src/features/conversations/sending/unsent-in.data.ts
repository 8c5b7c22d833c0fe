import { create } from 'zustand';
import { isSame } from '@/core/is-same';

/** The conversations to which something was sent in vain, and still waits in the field. */
export const useUnsentIn = create<readonly string[]>(() => []);

export function noteUnsentIn(ids: readonly string[]): void {
  if (!isSame(ids, useUnsentIn.getState())) useUnsentIn.setState(ids, true);
}
