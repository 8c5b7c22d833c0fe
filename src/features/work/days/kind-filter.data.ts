import { useNavigation } from 'expo-router';
import { useEffect } from 'react';
import { create } from 'zustand';
import type { ItemKind, KindFilter } from './schedule-items';

/** The kind of items that the calendar shows. */
const useStore = create<{ filter: KindFilter }>(() => ({ filter: 'all' }));

const show = (filter: KindFilter) => useStore.setState({ filter });

/** Lets the calendar show what was just made, which would seem lost behind a filter. */
export const revealKind = (kind: ItemKind): void => show(useStore.getState().filter === kind ? kind : 'all');

type Tabs = {
  addListener: (event: 'blur', onBlur: () => void) => () => void;
  getState: () => { index: number };
};

/** The calendar's filter, for as long as one stays with the calendar: it would go on hiding entries unnoticed. */
export function useKindFilter(): [KindFilter, (filter: KindFilter) => void] {
  const tabs = useNavigation<Tabs>();
  useEffect(() => {
    const { index } = tabs.getState();
    // What opens above the calendar leads back to it.
    const stop = tabs.addListener('blur', () => tabs.getState().index !== index && show('all'));
    return () => {
      stop();
      show('all');
    };
  }, [tabs]);
  return [useStore().filter, show];
}
