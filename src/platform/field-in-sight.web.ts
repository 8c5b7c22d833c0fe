import type { RefObject } from 'react';
import type { ScrollView } from 'react-native';

/** The browser itself scrolls to where somebody writes. */
export const useFieldInSight = (_page: RefObject<ScrollView | null>) => ({});
