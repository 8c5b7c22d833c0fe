import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { Button, type ButtonProps, confirmLeave, PanelSheet, space, Text } from '@/ui';

export type FormSheetProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  /** Of `useFormSubmit`: whether the form is being sent, and why it could not be. */
  form: { busy: boolean; error: string | null };
  submit: Pick<ButtonProps, 'label' | 'variant' | 'disabled' | 'onPress'>;
  /** What the way back is called where "cancel" would name the deed. */
  cancelLabel?: string;
  /** Something was written that would go with the sheet, which a stray touch closes: it asks first. */
  hasChanges?: boolean;
  children: ReactNode;
};

/** A short form in a sheet, which says itself what went wrong. */
export function FormSheet(props: FormSheetProps) {
  const { visible, onClose, title, submit, cancelLabel = t('取消'), hasChanges, children } = props;
  const { busy, error } = props.form;
  const leave = async () => {
    if (!hasChanges || (await confirmLeave({ isNew: true }))) onClose();
  };
  return (
    <PanelSheet
      visible={visible}
      // Until the answer is there it stays: what goes wrong must be read here, with the words that were sent.
      onClose={busy ? () => {} : () => void leave()}
      title={title}
      maxHeight="88%"
      // Otherwise the keyboard would lie over the field that is being filled in.
      keyboard="padding"
    >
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
      <View style={styles.footer}>
        <Button
          variant="secondary"
          label={cancelLabel}
          disabled={busy}
          onPress={() => void leave()}
          style={styles.button}
        />
        <Button {...submit} loading={busy} style={styles.button} />
      </View>
    </PanelSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: space.l, paddingHorizontal: space.gutter, paddingBottom: space.l },
  error: { paddingHorizontal: space.gutter, paddingBottom: space.m },
  footer: { flexDirection: 'row', gap: space.l, paddingHorizontal: space.gutter, paddingTop: space.m },
  // Large letters need the whole width.
  button: { flex: 1, paddingHorizontal: space.s },
});
