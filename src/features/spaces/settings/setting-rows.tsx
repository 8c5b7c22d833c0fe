import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { color, HIT, Switch, space, Text } from '@/ui';
import { Card } from '@/ui/form';

type SettingsCardProps = { title?: string; icon?: ReactNode; children: ReactNode };

export const SettingsCard = ({ title, icon, children }: SettingsCardProps) => (
  <Card padded={false} style={styles.card}>
    {title && (
      <View style={styles.heading}>
        {icon}
        <Text variant="bodyStrong" role="heading">
          {title}
        </Text>
      </View>
    )}
    {children}
  </Card>
);

type SettingRowProps = {
  label: string;
  value?: string | null;
  /** Shown while there is no value. */
  placeholder?: string;
  /** Left out where the person may change nothing. */
  onPress?: () => void;
  danger?: boolean;
};

export function SettingRow({ label, value, placeholder, onPress, danger = false }: SettingRowProps) {
  return (
    <Pressable
      role={onPress ? 'button' : undefined}
      aria-label={value ? `${label}, ${value}` : label}
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={styles.line} />
      <Text tone={danger ? 'danger' : 'primary'} style={styles.label}>
        {label}
      </Text>
      <Text tone={value ? 'secondary' : 'tertiary'} numberOfLines={2} style={styles.value}>
        {value || placeholder}
      </Text>
      {onPress && !danger && <Ionicons name="chevron-forward" size={16} color={color.textTertiary} />}
    </Pressable>
  );
}

type SettingSwitchProps = {
  title: string;
  description: string;
  value: boolean;
  onChange: (on: boolean) => void;
  disabled: boolean;
};

export const SettingSwitch = ({ title, description, value, onChange, disabled }: SettingSwitchProps) => (
  <View style={styles.row}>
    <View style={styles.line} />
    <View style={styles.texts}>
      <Text variant="bodyStrong">{title}</Text>
      <Text variant="label" tone="tertiary">
        {description}
      </Text>
    </View>
    <Switch label={title} value={value} onChange={onChange} disabled={disabled} />
  </View>
);

const styles = StyleSheet.create({
  card: { overflow: 'hidden' },
  heading: { flexDirection: 'row', alignItems: 'center', minHeight: HIT, gap: space.m, paddingHorizontal: space.l },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: HIT + space.xs,
    gap: space.m,
    paddingHorizontal: space.l,
    paddingVertical: space.m,
  },
  // Stands just above its row, so that the card cuts off that of its first one.
  line: {
    position: 'absolute',
    top: -StyleSheet.hairlineWidth,
    left: space.l,
    right: 0,
    height: StyleSheet.hairlineWidth,
    backgroundColor: color.divider,
  },
  pressed: { backgroundColor: color.bgHover },
  label: { flexShrink: 0, maxWidth: '55%' },
  value: { flex: 1, textAlign: 'right' },
  texts: { flex: 1 },
});
