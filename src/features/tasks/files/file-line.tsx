import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { color, HIT, inOneLine, Pressable, space, spoken, Text, type TextTone } from '@/ui';

type FileLineProps = {
  icon: ReactNode;
  name: string;
  /** What stands below the name. */
  facts: readonly (string | null)[];
  tone?: TextTone;
  /** Whether a press leads to another screen. */
  opens?: boolean;
  onPress: () => void;
  /** What else can be done with it. */
  children?: ReactNode;
};

/** One file of a task. */
export const FileLine = ({ icon, name, facts, tone = 'tertiary', opens, onPress, children }: FileLineProps) => (
  <View style={styles.row}>
    <Pressable
      role="button"
      aria-label={spoken(name, ...facts)}
      onPress={onPress}
      style={({ pressed }) => [styles.row, styles.fill, pressed && styles.pressed]}
    >
      {icon}
      <View style={styles.fill}>
        <Text numberOfLines={1} ellipsizeMode="middle">
          {name}
        </Text>
        <Text variant="label" tone={tone} numberOfLines={1}>
          {inOneLine(...facts)}
        </Text>
      </View>
      {opens && <Ionicons name="chevron-forward" size={16} color={color.textTertiary} />}
    </Pressable>
    {children}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: HIT, gap: space.l },
  pressed: { backgroundColor: color.bgHover },
  fill: { flex: 1 },
});
