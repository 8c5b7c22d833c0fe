import type { DimensionValue } from 'react-native';

/** The browser's sheet is always as high as the window and moved down by this much. */
export const HIDDEN_PART = 'var(--snap-point-height, 0px)' as DimensionValue;
