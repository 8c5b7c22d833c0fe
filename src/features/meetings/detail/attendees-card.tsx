import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { MeetingDto } from '@/contracts/meetings';
import { PersonAvatar } from '@/features/people/avatars/person-avatar';
import { attendeesOf } from '@/features/work/meetings/meeting-rules';
import { t } from '@/i18n/locale';
import { Pill, Spread, space, Text } from '@/ui';
import { Card } from '@/ui/form';
import { SectionTitle } from '../page/card-parts';
import { AnswerPill } from './invitation-card';

/** Who is asked to come, and what they say to that. There may be a hundred, while every word of a meeting comes in. */
export const AttendeesCard = memo(function AttendeesCard({ meeting }: { meeting: MeetingDto }) {
  const { hostId, hostName } = meeting;
  const guests = attendeesOf(meeting);
  return (
    <Card style={styles.card}>
      <SectionTitle title={t('参会人 · {n}', { n: guests.length + 1 })} />
      <Attendee id={hostId} name={hostName} pill={<Pill label={t('主持人')} tone="brand" />} />
      {guests.map(({ invitationId, employeeId, name, status, feedback }) => (
        <Attendee
          key={invitationId}
          id={employeeId}
          name={name}
          pill={<AnswerPill status={status} />}
          said={feedback?.trim()}
        />
      ))}
    </Card>
  );
});

type AttendeeProps = { id: string; name: string; pill: ReactNode; said?: string };

const Attendee = ({ id, name, pill, said }: AttendeeProps) => (
  <View style={styles.attendee}>
    <PersonAvatar employeeId={id} name={name} size={36} />
    <View style={styles.fill}>
      <Spread style={styles.name} start={<Text variant="bodyStrong">{name}</Text>} end={pill} />
      {said ? (
        <Text variant="value" tone="secondary" selectable>
          {said}
        </Text>
      ) : null}
    </View>
  </View>
);

const styles = StyleSheet.create({
  card: { gap: space.l },
  fill: { flex: 1 },
  attendee: { flexDirection: 'row', gap: space.l },
  name: { minHeight: 36 },
});
