import { useState } from 'react';
import { ownStore } from '@/core/session/own-store';
import type { ListSection } from './list-rules';
import { COLLAPSED_AT_FIRST, type Collapsed } from './list-sections';

/** What the person has folded, also in the last run of the app. */
const useChosen = ownStore<Partial<Collapsed>>('vl.folded-chats', {});

/** Has the device's store read before the list is drawn: what is folded would show for a moment. */
export const recallFolds = (): void => void useChosen.getState();

/** What begins folded does so at every start. */
const choose = (key: ListSection, isFolded: boolean) =>
  useChosen.setState({ [key]: isFolded || COLLAPSED_AT_FIRST[key] });

/** Which sections of the list are folded. */
export function useFolds() {
  const chosen = useChosen();
  const [opened, setOpened] = useState<Partial<Collapsed>>({});
  const collapsed = { ...COLLAPSED_AT_FIRST, ...chosen, ...opened };
  return {
    collapsed,
    toggle(key: ListSection) {
      choose(key, !collapsed[key]);
      setOpened({ ...opened, [key]: !collapsed[key] });
    },
    /** Shows what is in a section for now: the next start has it folded again. */
    open: (key: ListSection) => setOpened({ ...opened, [key]: false }),
  };
}
