import { StyleSheet, View } from 'react-native';
import type { PlanStepDto } from '@/contracts/runs';
import { t } from '@/i18n/locale';
import { space, Text } from '@/ui';
import { workerName, workText } from '../run-texts';
import { planStepText, planStepWho } from './plan-rules';
import { usePlanCard } from './plans.data';

type PlanStepsProps = {
  steps: readonly PlanStepDto[];
  isCurrent: (step: PlanStepDto) => boolean;
  assistantName: string;
};

/** Who does what in a plan, and how far each of them is. */
export const PlanSteps = ({ steps, isCurrent, assistantName }: PlanStepsProps) => (
  <View aria-label={t('委派计划')} style={styles.steps}>
    {steps.map((step) => (
      <PlanStep key={step.index} step={step} current={isCurrent(step)} assistantName={assistantName} />
    ))}
  </View>
);

type PlanStepProps = { step: PlanStepDto; current: boolean; assistantName: string };

function PlanStep({ step, current, assistantName }: PlanStepProps) {
  const from = step.source === 'handoff' && workerName(step.handoffFrom, assistantName);
  const reason = workText(step.reason?.trim(), assistantName);
  return (
    <View style={styles.step}>
      <Text variant="label" tone={current ? 'primary' : 'tertiary'} style={[styles.number, current && styles.current]}>
        {t('第 {n} 步', { n: step.index + 1 })}
      </Text>
      <View style={styles.who}>
        <Text
          variant="label"
          tone={current ? 'primary' : 'secondary'}
          numberOfLines={1}
          style={current && styles.current}
        >
          {planStepWho(step, assistantName) || t('自动匹配')}
        </Text>
        {from && <Aside text={t('由 {name} 交接', { name: from })} />}
        {reason && <Aside text={reason} />}
      </View>
      <Text variant="label" tone="tertiary">
        {planStepText(step.status)}
      </Text>
    </View>
  );
}

const Aside = ({ text }: { text: string }) => (
  <Text variant="label" tone="tertiary" style={styles.aside}>
    {text}
  </Text>
);

type PlanStripProps = { planId: string; runId: string; live: boolean; assistantName: string };

/** The plan to which a run belongs. */
export function PlanStrip({ planId, runId, live, assistantName }: PlanStripProps) {
  const { data: plan } = usePlanCard(planId, live);
  if (!plan || plan.steps.length < 2) return null;
  return <PlanSteps steps={plan.steps} isCurrent={(step) => step.runId === runId} assistantName={assistantName} />;
}

const styles = StyleSheet.create({
  steps: { gap: space.xs, paddingBottom: space.s },
  step: { flexDirection: 'row', gap: space.s },
  number: { minWidth: 44 },
  who: { flex: 1 },
  current: { fontWeight: '600' },
  aside: { fontStyle: 'italic' },
});
