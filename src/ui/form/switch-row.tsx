import { StyleSheet, View } from 'react-native';
import { HIT, Switch, space, Text } from '@/ui';

export type SwitchRowProps = {
  label: string;
  value: boolean;
  onChange: (value: boolean) => void;
  description?: string | null;
  disabled?: boolean;
};

export function SwitchRow({ label, value, onChange, description, disabled }: SwitchRowProps) {
  return (
    <View style={styles.row}>
      <View style={styles.text}>
        <Text>{label}</Text>
        {description ? (
          <Text variant="label" tone="tertiary">
            {description}
          </Text>
        ) : null}
      </View>
      <Switch label={label} value={value} onChange={onChange} disabled={disabled} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: HIT, gap: space.l, paddingVertical: space.s },
  text: { flex: 1 },
});
