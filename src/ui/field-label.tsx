import { StyleSheet, View } from 'react-native';
import { Text } from './text';

type FieldLabelProps = {
  label: string;
  required?: boolean;
  /** For a field that takes its name from here. */
  id?: string;
};

export function FieldLabel({ label, required = false, id }: FieldLabelProps) {
  return (
    // One stop for a screen reader, and none for a keyboard. Only a view that stays has the texts inside it.
    <View screenReaderFocusable collapsable={false} style={styles.line}>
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
