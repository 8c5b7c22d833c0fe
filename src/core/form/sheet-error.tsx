import { StyleSheet } from 'react-native';
import { space, Text } from '@/ui';

/** What went wrong, at the foot of a sheet. */
export function SheetError({ error }: { error: string | null }) {
  if (!error) return null;
  return (
    <Text role="alert" aria-live="polite" tone="danger" style={styles.error}>
      {error}
    </Text>
  );
}

const styles = StyleSheet.create({ error: { paddingHorizontal: space.gutter, paddingTop: space.m } });
