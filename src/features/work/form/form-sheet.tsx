import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { PanelSheet, space, Text } from '@/ui';

export type FormSheetProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  children: ReactNode;
  /** The buttons below the form. */
  footer: ReactNode;
  /** Why it could not be sent; see `useFormSubmit`. */
  error?: string | null;
};

/** A short form in a sheet, which says itself what went wrong. */
export function FormSheet({ visible, onClose, title, children, footer, error }: FormSheetProps) {
  return (
    <PanelSheet visible={visible} onClose={onClose} title={title} maxHeight="88%" keyboard="padding">
      <ScrollView
        bounces={false}
        overScrollMode="never"
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.body}
      >
        {children}
      </ScrollView>
      {error ? (
        <Text role="alert" aria-live="polite" tone="danger" style={styles.error}>
          {error}
        </Text>
      ) : null}
      <View style={styles.footer}>{footer}</View>
    </PanelSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: space.l, paddingHorizontal: space.gutter, paddingBottom: space.l },
  error: { paddingHorizontal: space.gutter, paddingBottom: space.m },
  footer: { flexDirection: 'row', gap: space.l, paddingHorizontal: space.gutter, paddingTop: space.m },
});
