import { Pressable, ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color, HIT, space, Text } from '@/ui';

/** `dot` marks a tab that holds something new. */
export type Tab<Key extends string> = { key: Key; label: string; dot?: boolean };

export type TabsBarProps<Key extends string> = {
  tabs: readonly Tab<Key>[];
  value: Key;
  onChange: (key: Key) => void;
  style?: StyleProp<ViewStyle>;
  /** Keeps every tab at its natural width and lets the row scroll. */
  scroll?: boolean;
  /** Shares out the whole width among the tabs. */
  spread?: boolean;
};

export function TabsBar<Key extends string>(props: TabsBarProps<Key>) {
  const { tabs, value, onChange, style, scroll = false, spread = false } = props;
  const items = tabs.map((tab) => (
    <TabItem
      key={tab.key}
      tab={tab}
      selected={tab.key === value}
      onPress={() => onChange(tab.key)}
      style={[!scroll && styles.shrinking, spread && styles.growing]}
    />
  ));
  if (!scroll)
    return (
      <View role="tablist" style={[styles.bar, styles.row, style]}>
        {items}
      </View>
    );
  return (
    <ScrollView
      horizontal
      role="tablist"
      showsHorizontalScrollIndicator={false}
      style={[styles.bar, styles.scroll, style]}
      contentContainerStyle={styles.row}
    >
      {items}
    </ScrollView>
  );
}

type TabItemProps = { tab: Tab<string>; selected: boolean; onPress: () => void; style: StyleProp<ViewStyle> };

function TabItem({ tab, selected, onPress, style }: TabItemProps) {
  return (
    <Pressable role="tab" aria-selected={selected} onPress={onPress} style={[styles.tab, style]}>
      <View style={styles.labelRow}>
        <Text variant="bodyStrong" tone={selected ? 'brand' : 'secondary'} numberOfLines={1} style={styles.label}>
          {tab.label}
        </Text>
        {tab.dot && <View style={styles.dot} />}
        <View style={[styles.underline, selected && styles.underlined]} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  bar: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: color.divider },
  row: { flexDirection: 'row', gap: space.xs, paddingHorizontal: space.gutter - 4 },
  scroll: { flexGrow: 0 },
  tab: { minHeight: HIT, paddingHorizontal: space.s, alignItems: 'center', justifyContent: 'flex-end' },
  shrinking: { flexShrink: 1 },
  growing: { flexGrow: 1 },
  labelRow: { flexDirection: 'row', alignItems: 'center', gap: space.xs, paddingBottom: space.m, maxWidth: '100%' },
  label: { flexShrink: 1 },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: color.brandSecondary },
  underline: { position: 'absolute', bottom: 0, left: space.xxs, right: space.xxs, height: 2, borderRadius: 1 },
  underlined: { backgroundColor: color.brand },
});
