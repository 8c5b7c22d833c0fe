import { createContext, useContext } from 'react';

/** Brings what lies so far below the top of a panel into view. */
export type ScrollTo = (y: number) => void;

export const DetailScrollContext = createContext<ScrollTo>(() => {});

export const useDetailScroll = (): ScrollTo => useContext(DetailScrollContext);
