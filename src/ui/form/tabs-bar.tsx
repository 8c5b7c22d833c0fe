import { useRef } from 'react';
import { Pressable, type ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color, HIT, SidewaysScroller, space, Text } from '@/ui';
import type { ChoiceProps, Option } from '../option';

/** `dot` marks a tab that holds something new. */
type Tab<Value> = Option<Value> & { dot?: boolean };

export type TabsBarProps<Value extends string> = ChoiceProps<Value> & {
  options: readonly Tab<Value>[];
  style?: StyleProp<ViewStyle>;
  /** Shares out the whole width among the tabs. */
  spread?: boolean;
};

/** What stays in view of the tabs before the chosen one, so that they can be found. */
const PEEK = 48;

/** Scrolls where the tabs need more room than there is. */
export function TabsBar<Value extends string>(props: TabsBarProps<Value>) {
  const { options, value, onChange, style, spread = false } = props;
  const scroller = useRef<ScrollView>(null);
  return (
    <SidewaysScroller
      ref={scroller}
      role="tablist"
      style={[styles.bar, style]}
      contentContainerStyle={[styles.row, spread && styles.growing]}
    >
      {options.map((tab) => (
        <TabItem
          key={tab.value}
          tab={tab}
          selected={tab.value === value}
          onPress={() => onChange(tab.value)}
          onChosen={(x) => scroller.current?.scrollTo({ x: x - PEEK })}
          style={spread && styles.growing}
        />
      ))}
    </SidewaysScroller>
  );
}

type TabItemProps = {
  tab: Tab<string>;
  selected: boolean;
  onPress: () => void;
  /** Tells where the chosen tab begins. */
  onChosen: (x: number) => void;
  style: StyleProp<ViewStyle>;
};

function TabItem({ tab, selected, onPress, onChosen, style }: TabItemProps) {
  const x = useRef(0);
  return (
    <Pressable
      role="tab"
      aria-selected={selected}
      onLayout={({ nativeEvent }) => {
        x.current = nativeEvent.layout.x;
        if (selected) onChosen(x.current);
      }}
      onPress={() => {
        onChosen(x.current);
        onPress();
      }}
      style={[styles.tab, style]}
    >
      <View style={styles.labelRow}>
        <Text variant="bodyStrong" tone={selected ? 'brand' : 'secondary'} numberOfLines={1}>
          {tab.label}
        </Text>
        {tab.dot && <View style={styles.dot} />}
        <View style={[styles.underline, selected && styles.underlined]} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  bar: { flexShrink: 0, borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: color.divider },
  row: { flexDirection: 'row', gap: space.xs, paddingHorizontal: space.gutter - 4 },
  tab: { minHeight: HIT, paddingHorizontal: space.s, alignItems: 'center', justifyContent: 'flex-end' },
  growing: { flexGrow: 1 },
  labelRow: { flexDirection: 'row', alignItems: 'center', gap: space.xs, paddingBottom: space.m },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: color.brandSecondary },
  underline: { position: 'absolute', bottom: 0, left: space.xxs, right: space.xxs, height: 2, borderRadius: 1 },
  underlined: { backgroundColor: color.brand },
});
