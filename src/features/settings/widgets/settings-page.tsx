import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useListGap } from '@/core/busy/pill-room';
import { KeyboardAvoidingView } from '@/platform/keyboard';
import { space } from '@/ui';

/** The groups of a settings screen, one below the other. */
export function SettingsPage({ children }: { children: ReactNode }) {
  const paddingBottom = useListGap(space.xxxl);
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.page}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={[styles.content, { paddingBottom }]}>
        {children}
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { paddingTop: space.l, gap: space.l },
});
