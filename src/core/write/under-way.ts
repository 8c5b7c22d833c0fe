import { create } from 'zustand';
import { onSignedIn } from '@/core/session/session';

/**
 * What is being done with drafts, objects and files, by their ids. It belongs to them and not to what shows them: a card
 * may leave its list, and a person the screen, while something is still on its way.
 */
const useWorks = create<Record<string, string>>(() => ({}));
onSignedIn(() => useWorks.setState({}, true));

export const isUnderWay = (id: string): boolean => id in useWorks.getState();

export const useUnderWay = (id: string): string | undefined => useWorks((works) => works[id]);

/** Does one thing at a time with each of them: a press on what is busy already comes to nothing. */
export async function underWay(ids: readonly string[], what: string, work: () => Promise<unknown>): Promise<void> {
  if (ids.some(isUnderWay)) return;
  useWorks.setState(Object.fromEntries(ids.map((id) => [id, what])));
  try {
    await work();
  } finally {
    useWorks.setState((works) => Object.fromEntries(Object.entries(works).filter(([id]) => !ids.includes(id))), true);
  }
}
