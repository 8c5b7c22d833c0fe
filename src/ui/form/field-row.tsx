import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { color, IconButton, space, Text } from '@/ui';
import { rowFrames } from './row-frames';

export type FieldRowProps = {
  label: string;
  /** Marks what is still missing or wrong. */
  invalid?: boolean;
  /** The value, or the control that changes it. */
  children: ReactNode;
  onClear?: () => void;
};

/** A row of a form's panel: the label at the left, the value at the right. */
export function FieldRow({ label, invalid = false, children, onClear }: FieldRowProps) {
  return (
    <View style={rowFrames.form}>
      {/* The value says it, too. */}
      <Text aria-hidden tone={invalid ? 'danger' : 'secondary'}>
        {label}
      </Text>
      <View style={styles.value}>{children}</View>
      {onClear && (
        <View style={styles.clear}>
          <IconButton
            label={t('清空')}
            icon={<Ionicons name="close" size={16} color={color.textTertiary} />}
            onPress={onClear}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  value: { flex: 1, alignItems: 'flex-end' },
  // The cross, not the room around it, ends where the other values do.
  clear: { marginRight: -14, marginLeft: -space.l },
});
