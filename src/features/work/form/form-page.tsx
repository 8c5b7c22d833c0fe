import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { t } from '@/i18n/locale';
import { KeyboardAvoidingView } from '@/platform/keyboard';
import { ActionBar, Button, type ButtonProps, space } from '@/ui';

export type FormPageProps = {
  /** The button that sends the form. */
  submit: Pick<ButtonProps, 'label' | 'disabled' | 'loading' | 'onPress'>;
  children: ReactNode;
};

/** A form that is a screen of its own: what it is for, and the way back, stay in reach. */
export function FormPage({ submit, children }: FormPageProps) {
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.page}>
      <ScrollView style={styles.page} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
        {children}
      </ScrollView>
      <ActionBar>
        <Button variant="secondary" label={t('取消')} onPress={() => router.back()} />
        <Button {...submit} />
      </ActionBar>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  body: { gap: space.l, padding: space.gutter },
});
