import { StyleSheet, View } from 'react-native';
import { isMissing } from '@/core/http/failures';
import { space } from '@/ui';
import { StrandedText } from './stranded-text';

type Read = { error: unknown };

type LeftAboutProps = {
  /** The object's own address, below which lies what is written about it. */
  path: string;
  query: Read | readonly Read[];
};

/** What somebody was writing about an object, once that is said to be gone. */
export function LeftAbout({ path, query }: LeftAboutProps) {
  if (![query].flat().some(({ error }) => isMissing(error))) return null;
  return (
    <View style={styles.left}>
      <StrandedText at={path} />
    </View>
  );
}

const styles = StyleSheet.create({ left: { padding: space.gutter } });
