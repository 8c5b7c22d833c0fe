import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { MeetingDto } from '@/contracts/meetings';
import { PersonAvatar } from '@/features/people/avatars';
import {
  attendeesOf,
  INVITATION_STATUS_TONE,
  invitationAnswer,
  invitationLabel,
} from '@/features/work/meetings/meeting-rules';
import { t } from '@/i18n/locale';
import { Button, Input, Pill, Spread, space, Text } from '@/ui';
import { Card } from '@/ui/form';
import { SectionTitle } from '../page/card-parts';
import { useAnswer } from './meeting-writes.data';

const AnswerPill = ({ status }: { status: string }) => (
  <Pill label={t(invitationLabel(status))} tone={INVITATION_STATUS_TONE[status]} />
);

/** The viewer's own invitation, as long as it waits for an answer. */
export function InvitationCard({ meeting }: { meeting: MeetingDto }) {
  const { running, feedback, setFeedback, answer } = useAnswer(meeting);
  const asked = invitationAnswer(meeting);
  if (!asked) return null;
  return (
    <Card style={styles.card}>
      <SectionTitle title={t('会议邀请')} right={<AnswerPill status={meeting.myInvitation?.status ?? ''} />} />
      {asked === 'closed' ? (
        <View style={styles.closed}>
          <Pill label={t('会议时间已过')} />
          <Text variant="label" tone="tertiary" style={styles.fill}>
            {t('主持人改期后会重新通知你')}
          </Text>
        </View>
      ) : (
        <>
          <Input
            multiline
            accessibilityLabel={t('反馈')}
            placeholder={t('如无法参加，请填写反馈')}
            value={feedback}
            onChangeText={setFeedback}
            editable={running === undefined}
            maxLength={1000}
            style={styles.feedback}
          />
          <View style={styles.buttons}>
            <Button
              variant="secondary"
              label={t('反馈')}
              disabled={!feedback.trim() || running !== undefined}
              loading={running === 'feedback'}
              onPress={() => void answer('feedback')}
              style={styles.fill}
            />
            <Button
              label={t('确认参加')}
              disabled={running !== undefined}
              loading={running === 'accept'}
              onPress={() => void answer('accept')}
              style={styles.fill}
            />
          </View>
        </>
      )}
    </Card>
  );
}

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
  closed: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  feedback: { minHeight: 64 },
  buttons: { flexDirection: 'row', gap: space.l },
  attendee: { flexDirection: 'row', gap: space.l },
  name: { minHeight: 36 },
});
