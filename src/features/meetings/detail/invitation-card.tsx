import { StyleSheet, View } from 'react-native';
import type { MeetingDto } from '@/contracts/meetings';
import { StrandedText } from '@/core/form/stranded-text';
import { meetingPath } from '@/features/work/meetings/meeting-api';
import { invitationAnswer, invitationLabel, invitationTone, isPlanned } from '@/features/work/meetings/meeting-rules';
import { t } from '@/i18n/locale';
import { Button, Input, lengthState, Pill, space, Text } from '@/ui';
import { Card } from '@/ui/form';
import { SectionTitle } from '../page/card-parts';
import { draftsPlace } from '../tasks/draft-board.data';
import { useAnswer } from './meeting-writes.data';

const FEEDBACK_MAX = 1000;

export const AnswerPill = ({ status }: { status: string }) => (
  <Pill label={t(invitationLabel(status))} tone={invitationTone(status)} />
);

/** The viewer's own invitation, as long as it waits for an answer, and then what they can't tell anybody any more. */
export function InvitationCard({ meeting }: { meeting: MeetingDto }) {
  const asked = invitationAnswer(meeting);
  // Its host can still say why it is called off.
  if (meeting.isHost && isPlanned(meeting)) return null;
  const path = meetingPath(meeting.id);
  const unsaid = <StrandedText at={path} open={[`${path}/minutes`, draftsPlace(meeting.id)]} record={meeting} />;
  if (!asked) return unsaid;
  return (
    <Card style={styles.card}>
      <SectionTitle title={t('会议邀请')} right={<AnswerPill status={meeting.myInvitation?.status ?? ''} />} />
      {asked === 'answer' ? (
        <Answer meeting={meeting} />
      ) : (
        <>
          <Closed />
          {unsaid}
        </>
      )}
    </Card>
  );
}

const Closed = () => (
  <View style={styles.closed}>
    <Pill label={t('会议时间已过')} />
    <Text variant="label" tone="tertiary" style={styles.fill}>
      {t('主持人改期后会重新通知你')}
    </Text>
  </View>
);

function Answer({ meeting }: { meeting: MeetingDto }) {
  const { running, feedback, setFeedback, answer } = useAnswer(meeting);
  const isBusy = running !== undefined;
  const length = lengthState(feedback, FEEDBACK_MAX);
  return (
    <>
      <Input
        multiline
        placeholder={t('如无法参加，请填写反馈')}
        value={feedback}
        onChangeText={setFeedback}
        editable={!isBusy}
        style={styles.feedback}
        {...length}
      />
      <View style={styles.buttons}>
        <Button
          variant="secondary"
          label={t('反馈')}
          disabled={!feedback.trim() || length.error !== undefined || isBusy}
          loading={running === 'feedback'}
          onPress={() => void answer('feedback')}
          style={styles.fill}
        />
        <Button
          label={t('确认参加')}
          disabled={isBusy}
          loading={running === 'accept'}
          onPress={() => void answer('accept')}
          style={styles.fill}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.l },
  fill: { flex: 1 },
  closed: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  feedback: { minHeight: 64 },
  buttons: { flexDirection: 'row', gap: space.l },
});
