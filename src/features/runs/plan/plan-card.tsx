import { StyleSheet, View } from 'react-native';
import type { PlanCardDto } from '@/contracts/runs';
import { openConversation } from '@/core/links/navigation';
import { t, tLines } from '@/i18n/locale';
import { Button, color, radius, space, Text } from '@/ui';
import { headLine, OngoingLine, StateDot } from '../card/head-line';
import { MediaGenerationPanel } from '../card/media-panel';
import { mediaGenerationInFlight } from '../card/media-progress';
import { RetryChip, RunActions } from '../card/run-actions';
import { NeedInputPrompt } from '../need-input-prompt';
import { canControl } from '../run-rules';
import { useAssistantName, usePlanStepRun } from '../runs.data';
import { StrandedAnswer } from '../stranded-answer';
import { PlanResult } from './plan-result';
import {
  type PlanHead,
  type PlanLink,
  planCurrentStep,
  planFailedStep,
  planGeneratingRunId,
  planHead,
  planLiveRunId,
  planQuestion,
} from './plan-rules';
import { PlanSteps } from './plan-steps';
import { useDelegationPlan } from './plans.data';

/** A request that several workers carry out together, with all that the person can do about it. */
export function PlanCard({ planId, threadConversationId }: PlanLink) {
  const { plan, answer, stop, refresh } = useDelegationPlan(planId);
  const assistantName = useAssistantName();
  if (!plan) return null;
  const { steps, result, conversationId } = plan;
  const current = planCurrentStep(plan);
  const question = canControl(plan) ? planQuestion(plan) : null;
  const failed = planFailedStep(plan);
  const threadId = threadConversationId ?? conversationId;
  return (
    <View aria-label={t('委派计划')} style={styles.card}>
      <HeadLine head={planHead(plan, assistantName)} />
      <PlanMedia runId={planGeneratingRunId(plan)} />
      {steps.length > 1 && (
        <PlanSteps steps={steps} isCurrent={({ index }) => index === current?.index} assistantName={assistantName} />
      )}
      {failed?.summary && (
        <Text variant="value" tone="secondary" style={styles.apart}>
          {tLines(failed.summary)}
        </Text>
      )}
      <StrandedAnswer asker={planId} waiting={question} />
      {question && (
        <View style={styles.question}>
          <NeedInputPrompt
            key={question.id}
            embedded
            asker={planId}
            request={question}
            onAnswer={(reply) => answer(question, reply)}
          />
        </View>
      )}
      <LiveActions plan={plan} assistantName={assistantName} onStop={stop} onChanged={refresh} />
      {failed?.runId && <RetryChip key={failed.runId} runId={failed.runId} onChanged={refresh} />}
      {result && <PlanResult result={result} />}
      {threadId && (
        <Button
          compact
          variant="secondary"
          label={t('查看过程')}
          onPress={() => openConversation(threadId)}
          style={styles.open}
        />
      )}
    </View>
  );
}

/** The picture or video that a step is making just now. */
function PlanMedia({ runId }: { runId: string | null }) {
  const { data: card } = usePlanStepRun(runId);
  const media = runId && card ? mediaGenerationInFlight(card.events) : null;
  return media && <MediaGenerationPanel key={`${runId}:${media.call}`} media={media} />;
}

type LiveActionsProps = {
  plan: PlanCardDto;
  assistantName: string;
  onStop: () => Promise<void>;
  onChanged: () => Promise<void>;
};

function LiveActions({ plan, assistantName, ...rest }: LiveActionsProps) {
  const runId = canControl(plan) ? planLiveRunId(plan) : null;
  if (!runId) return null;
  return (
    <RunActions
      key={runId}
      runId={runId}
      withdrawable={plan.status === 'queued'}
      assistantName={assistantName}
      worker={plan.steps.find((step) => step.runId === runId)?.executorName}
      {...rest}
    />
  );
}

const DOTS: Partial<Record<PlanHead['kind'], string>> = {
  need_input: color.warning,
  failed: color.textTertiary,
  cancelled: color.textTertiary,
};

function HeadLine({ head: { kind, text } }: { head: PlanHead }) {
  if (kind === 'running') return <OngoingLine text={text} style={styles.head} />;
  return (
    <View accessible accessibilityRole="text" aria-label={text} style={[headLine, styles.head]}>
      <StateDot ink={DOTS[kind] ?? color.accentInk} />
      <Text variant="bodyStrong" numberOfLines={2} style={styles.title}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    alignSelf: 'stretch',
    padding: space.l,
    borderRadius: radius.card,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: color.cardBorder,
    backgroundColor: color.surface,
  },
  head: { minHeight: 32, paddingBottom: space.xs },
  title: { flexShrink: 1 },
  apart: { marginTop: space.xs, marginBottom: space.m },
  question: { paddingBottom: space.m },
  open: { alignSelf: 'flex-start', marginTop: space.m },
});
