import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PersonStatusTag } from '@/features/people/person-status';
import { clock } from '@/i18n/date-texts';
import { space, spokenLongPress, Text } from '@/ui';

export type SenderLineProps = {
  name: string;
  ai: boolean;
  /** The moment of the message. */
  at: string;
  avatar?: ReactNode;
  /** Tells when the sender has left or is disabled. */
  personId?: string | null;
  /** Opens what can be done with words that are read piece by piece. */
  onLongPress?: () => void;
};

/** Who says something, and when. */
export function SenderLine({ name, ai, at, avatar, personId, onLongPress }: SenderLineProps) {
  return (
    <View accessible {...spokenLongPress(onLongPress)} style={styles.line}>
      {avatar}
      <Text variant="label" tone="secondary" numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      {personId && <PersonStatusTag employeeId={personId} />}
      {ai && (
        <Text variant="label" tone="brand">
          [AI]
        </Text>
      )}
      <Text variant="label" tone="tertiary">
        {clock(new Date(at))}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: space.s, maxWidth: '100%' },
  name: { flexShrink: 1 },
});
