import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { Text } from './text';

/** Tells a screen reader what others see by the star. */
export const requiredHint = (required: boolean | undefined) => (required ? t('必填') : undefined);

type FieldLabelProps = {
  label: string;
  required?: boolean;
  /** For a field that takes its name from here. */
  id?: string;
  /** What stands below says it, too, and alone does so to a screen reader. */
  isSaidBelow?: boolean;
};

export function FieldLabel({ label, required = false, id, isSaidBelow = false }: FieldLabelProps) {
  return (
    // One stop for a screen reader, and none for a keyboard. Only a view that stays has the texts inside it.
    <View screenReaderFocusable={!isSaidBelow} aria-hidden={isSaidBelow} collapsable={false} style={styles.line}>
      <Text variant="label" tone="secondary" nativeID={id} style={styles.label}>
        {label}
      </Text>
      {required && (
        <Text variant="label" tone="danger">
          {' *'}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ line: { flexDirection: 'row' }, label: { flexShrink: 1 } });
