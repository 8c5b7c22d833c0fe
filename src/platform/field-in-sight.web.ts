import type { RefObject } from 'react';
import type { ScrollView } from 'react-native';

/** What stays clear around the field. */
const AIR = '16px';

/** The browser itself scrolls to where somebody begins to write, but not after a field that is pushed away. */
export const useFieldInSight = (_page: RefObject<ScrollView | null>) => ({
  onContentSizeChange: () => {
    const field = document.activeElement;
    if (!(field instanceof HTMLElement) || !field.matches('input, textarea')) return;
    field.style.scrollMargin = AIR;
    field.scrollIntoView({ block: 'nearest' });
  },
});
