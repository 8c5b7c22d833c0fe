import { StyleSheet, View } from 'react-native';
import { PersonAvatar } from '@/features/people/avatars/person-avatar';
import { t } from '@/i18n/locale';
import { color, radius, space, Text } from '@/ui';

const FACES = 6;
const FACE = 28;
const RING = 2;

export type AttendeeStackProps = {
  people: readonly { id?: string; name: string }[];
  /** Said beside the faces; it can count more than those who are listed. */
  total: number;
};

/** Who comes, at a glance: a few faces, one over the other, and how many there are. */
export function AttendeeStack({ people, total }: AttendeeStackProps) {
  const more = people.length - FACES;
  return (
    <View style={styles.row}>
      {people.slice(0, FACES).map(({ id, name }, index) => (
        <View key={`${id ?? name}:${index}`} style={[styles.ring, index > 0 && styles.overlap]}>
          <PersonAvatar employeeId={id} name={name} size={FACE} />
        </View>
      ))}
      {more > 0 && (
        <View style={[styles.more, styles.overlap]}>
          <Text variant="label" tone="secondary">
            +{more}
          </Text>
        </View>
      )}
      <Text variant="value" tone="secondary" style={people.length > 0 && styles.total}>
        {t('{n} 人', { n: total })}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  ring: { borderWidth: RING, borderColor: color.surface, borderRadius: radius.pill, backgroundColor: color.surface },
  overlap: { marginLeft: -8 },
  more: {
    alignItems: 'center',
    justifyContent: 'center',
    height: FACE + 2 * RING,
    minWidth: FACE + 2 * RING,
    borderRadius: radius.pill,
    backgroundColor: color.bgMuted,
  },
  total: { marginLeft: space.l },
});
