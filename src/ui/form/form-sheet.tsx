import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { PanelSheet, space } from '@/ui';

export type FormSheetProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  children: ReactNode;
  /** The buttons below the form. */
  footer?: ReactNode;
};

export function FormSheet({ visible, onClose, title, children, footer }: FormSheetProps) {
  return (
    // Without "padding" the keyboard would lie over the field that is being filled in.
    <PanelSheet visible={visible} onClose={onClose} title={title} maxHeight="88%" keyboard="padding">
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
        {children}
      </ScrollView>
      {footer && <View style={styles.footer}>{footer}</View>}
    </PanelSheet>
  );
}

const styles = StyleSheet.create({
  body: { paddingHorizontal: space.gutter, paddingBottom: space.l, gap: space.l },
  footer: { flexDirection: 'row', gap: space.l, paddingHorizontal: space.gutter, paddingTop: space.m },
});
