import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space, Text } from '@/ui';
import { FieldLabel } from '../field-label';

export type FieldProps = {
  label: string;
  required?: boolean;
  /** Stands below, as what a choice means. */
  hint?: ReactNode;
  /** The control says the label itself. */
  isSaidBelow?: boolean;
  children: ReactNode;
};

/** Names a control of a form. */
export function Field({ label, required, hint, isSaidBelow, children }: FieldProps) {
  return (
    <View style={styles.field}>
      <FieldLabel label={label} required={required} isSaidBelow={isSaidBelow} />
      {children}
      {typeof hint === 'string' ? (
        <Text variant="label" tone="tertiary">
          {hint}
        </Text>
      ) : (
        hint
      )}
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: space.s } });
