import { StyleSheet, View } from 'react-native';
import type { ApprovalInstanceDto, ApprovalParticipant, ApprovalStep } from '@/contracts/approvals';
import { formatDateTime } from '@/i18n/date-texts';
import { t, tOf, tText } from '@/i18n/locale';
import { inOneLine, space, Text } from '@/ui';
import { Timeline } from '@/ui/form';
import {
  approvalFinalLine,
  approvalParticipantStatus,
  approvalStepMode,
  approvalStepRule,
  approvalStepState,
} from './approval-rules';

/** The way of an approval from the applicant to its end. */
export function ApprovalSteps({ approval }: { approval: ApprovalInstanceDto }) {
  const { applicantName, submittedAt, completedAt, status, steps } = approval;
  const end = approvalFinalLine(status);
  return (
    <Timeline
      items={[
        {
          key: 'submitted',
          text: t('提交申请'),
          meta: inOneLine(applicantName, formatDateTime(submittedAt)),
          state: 'done',
        },
        ...steps.map((step) => ({
          key: step.id,
          text: inOneLine(stepName(step), tOf('approval', approvalStepMode(step))),
          state: approvalStepState(step.status),
          children: <StepPeople step={step} />,
        })),
        ...(end
          ? [
              {
                key: 'end',
                text: t(end.label),
                meta: completedAt ? formatDateTime(completedAt) : '—',
                state: end.state,
              },
            ]
          : []),
      ]}
    />
  );
}

/** The site names the steps that an approver has added; all others have their names from people. */
const stepName = ({ nodeId, name }: ApprovalStep): string => (nodeId.startsWith('addsign:') ? tText(name) : name);

function StepPeople({ step }: { step: ApprovalStep }) {
  const rule = approvalStepRule(step);
  return (
    <View style={styles.people}>
      {step.participants.map((participant, index) => (
        <Participant key={`${index}:${participant.employeeId}`} participant={participant} stepStatus={step.status} />
      ))}
      {rule && (
        <Text variant="label" tone="tertiary">
          {t(rule.text, rule.params)}
        </Text>
      )}
    </View>
  );
}

type ParticipantProps = { participant: ApprovalParticipant; stepStatus: string };

function Participant({ participant, stepStatus }: ParticipantProps) {
  const { employeeId, name, decidedAt, note, comment } = participant;
  const who = employeeId && name ? name : t('系统');
  const decision = tOf('approval', approvalParticipantStatus(participant, stepStatus));
  return (
    <View>
      <Text variant="label" tone="secondary">
        {inOneLine(who, decision, decidedAt && formatDateTime(decidedAt))}
      </Text>
      {note ? (
        <Text variant="label" tone="tertiary">
          {tText(note)}
        </Text>
      ) : null}
      {comment ? (
        <Text variant="value" selectable>
          {comment}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ people: { gap: space.s, paddingTop: space.xxs } });
