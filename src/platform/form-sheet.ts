import type { DimensionValue } from 'react-native';

/** How much of a form sheet's screen lies below the window. */
export const HIDDEN_PART: DimensionValue = 0;
