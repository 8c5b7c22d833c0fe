import type { ReactNode } from 'react';
import { type LayoutChangeEvent, ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { Edge } from 'react-native-safe-area-context';
import { useBottomGap } from './bottom-gap';
import { Screen } from './screen';
import { color, space } from './tokens';

export type ActionPageProps = {
  /** What stays at the bottom while the rest scrolls. */
  actions?: ReactNode;
  /** For what floats above them. */
  onActionsLayout?: (event: LayoutChangeEvent) => void;
  edges?: Edge[];
  background?: string;
  contentStyle?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A page that asks for a decision: content that scrolls, and the buttons always in reach. */
export function ActionPage({
  actions,
  onActionsLayout,
  edges = ['top'],
  background = color.surface,
  contentStyle,
  children,
}: ActionPageProps) {
  const bottom = useBottomGap();
  return (
    <Screen edges={edges} background={background}>
      <ScrollView
        style={styles.fill}
        contentContainerStyle={[styles.column, styles.content, contentStyle]}
        keyboardShouldPersistTaps="handled"
      >
        {children}
      </ScrollView>
      {actions ? (
        <View onLayout={onActionsLayout} style={[styles.column, styles.actions, { paddingBottom: bottom }]}>
          {actions}
        </View>
      ) : null}
    </Screen>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  // Wide windows keep lines short enough to read.
  column: { width: '100%', maxWidth: 560, alignSelf: 'center' },
  content: { flexGrow: 1 },
  actions: { paddingHorizontal: space.gutter, paddingTop: space.l, gap: space.s },
});
