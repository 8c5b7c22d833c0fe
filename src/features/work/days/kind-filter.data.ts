import { create } from 'zustand';
import type { ItemKind, KindFilter } from './schedule-items';

/** The kind of items that the calendar shows. */
export const useKindFilter = create<{ filter: KindFilter }>(() => ({ filter: 'all' }));

/** Lets the calendar show what was just made, which would seem lost behind a filter. */
export const revealKind = (kind: ItemKind): void =>
  useKindFilter.setState(({ filter }) => ({ filter: filter === kind ? filter : 'all' }));
