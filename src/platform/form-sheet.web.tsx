import type { ReactNode } from 'react';
import { type DimensionValue, StyleSheet, View } from 'react-native';

/** The browser's sheet is always as high as the window and moved down by this much. */
const HIDDEN_PART = 'var(--snap-point-height, 0px)' as DimensionValue;

/** Ends where the window does. The browser itself keeps the focused field above the keyboard. */
export const SheetBody = ({ children }: { children: ReactNode }) => <View style={styles.body}>{children}</View>;

const styles = StyleSheet.create({ body: { flex: 1, paddingBottom: HIDDEN_PART } });
