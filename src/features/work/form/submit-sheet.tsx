import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { t } from '@/i18n/locale';
import { Button, type ButtonProps } from '@/ui';
import { FormSheet } from './form-sheet';

export type SubmitSheetProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  /** Of `useFormSubmit`. */
  form: { busy: boolean; error: string | null };
  submit: Pick<ButtonProps, 'label' | 'variant' | 'disabled' | 'onPress'>;
  children: ReactNode;
};

/** A `FormSheet` with the way back and the way on at its foot. */
export function SubmitSheet({ visible, onClose, title, form: { busy, error }, submit, children }: SubmitSheetProps) {
  return (
    <FormSheet
      visible={visible}
      // Until the answer is there it stays: what goes wrong must be read here, with the words that were sent.
      onClose={busy ? () => {} : onClose}
      title={title}
      error={error}
      footer={
        <>
          <Button variant="secondary" label={t('取消')} disabled={busy} onPress={onClose} style={styles.button} />
          <Button {...submit} loading={busy} style={styles.button} />
        </>
      }
    >
      {children}
    </FormSheet>
  );
}

const styles = StyleSheet.create({ button: { flex: 1 } });
