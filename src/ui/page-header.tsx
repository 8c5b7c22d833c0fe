import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { Text } from './text';
import { color, space } from './tokens';

export type PageHeaderProps = {
  /** A text, or what stands in its place. */
  title: ReactNode;
  actions?: ReactNode;
  /** What follows below the title: a search row, tabs, a banner. */
  children?: ReactNode;
};

const NARROW = 350;

/** The header of a tab's page. */
export function PageHeader({ title, actions, children }: PageHeaderProps) {
  const { width } = useWindowDimensions();
  return (
    <SafeAreaView edges={['top']} style={styles.header}>
      <View style={styles.row}>
        <View style={styles.title}>
          {typeof title === 'string' ? (
            // A long word beside three buttons leaves large letters no room to grow.
            <Text
              variant={width < NARROW ? 'dialogTitle' : 'pageTitle'}
              role="heading"
              numberOfLines={1}
              adjustsFontSizeToFit
            >
              {title}
            </Text>
          ) : (
            title
          )}
        </View>
        <View style={styles.actions}>{actions}</View>
      </View>
      {children}
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  header: { backgroundColor: color.bg },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 56,
    paddingLeft: space.gutter,
    paddingRight: space.xs,
  },
  title: { flex: 1 },
  actions: { flexDirection: 'row' },
});
