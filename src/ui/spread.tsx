import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTextWidth } from './text';
import { space } from './tokens';

type SpreadProps = {
  start: ReactNode;
  end: ReactNode;
  /** The text of `end`, if it can be long: it then takes several lines rather than going below. */
  value?: string | null;
  style?: StyleProp<ViewStyle>;
};

/** As many letters fit beside any label. */
const SHORT = 12;
/** The room that a longer text needs there. */
const LEAST = 120;

/**
 * What stands at the two ends of a line, such as a label and its value. Where there is no room for both, as with large
 * letters, the second one goes below, and neither is cut.
 */
export function Spread({ start, end, value, style }: SpreadProps) {
  const least = useTextWidth(LEAST);
  return (
    <View style={[styles.line, style]}>
      <View style={styles.start}>{start}</View>
      {end ? (
        <View style={[styles.end, value && value.length > SHORT && { flexBasis: least }]}>
          {/* Holds what would place itself elsewhere, as a pill does, and breaks an address where there is no room. */}
          <View style={styles.held}>{end}</View>
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    columnGap: space.l,
    rowGap: space.xxs,
  },
  start: { flexShrink: 1 },
  end: { flexGrow: 1, flexShrink: 1, alignItems: 'flex-end' },
  held: { maxWidth: '100%' },
});
