import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { SheetModal, space } from '@/ui';
import { SheetTitle, useSheetPanel } from '@/ui/sheet';

export type FormSheetProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  children: ReactNode;
  /** The buttons below the form. */
  footer?: ReactNode;
};

export function FormSheet({ visible, onClose, title, children, footer }: FormSheetProps) {
  const panelStyle = useSheetPanel('88%');
  return (
    // Without "padding" the keyboard would lie over the field that is being filled in.
    <SheetModal visible={visible} onClose={onClose} closeLabel={t('关闭')} panelStyle={panelStyle} keyboard="padding">
      <SheetTitle title={title} onClose={onClose} />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
        {children}
      </ScrollView>
      {footer && <View style={styles.footer}>{footer}</View>}
    </SheetModal>
  );
}

const styles = StyleSheet.create({
  body: { paddingHorizontal: space.gutter, paddingBottom: space.l, gap: space.l },
  footer: { flexDirection: 'row', gap: space.l, paddingHorizontal: space.gutter, paddingTop: space.m },
});
