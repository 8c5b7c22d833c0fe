import { StyleSheet, View } from 'react-native';
import type { RunEventDto } from '@/contracts/runs';
import { t } from '@/i18n/locale';
import { color, inOneLine, radius, space, Text } from '@/ui';
import { Capsule } from '../card/capsule';
import { Glyph } from '../glyph';
import { workText } from '../run-texts';
import { payloadOf } from '../step-payload';
import { baseName, decisionOf, decisionText, localToolView } from './desktop-steps';

type StepProps = { event: RunEventDto; assistantName: string };

/** A step of the desktop worker. */
export function LocalRunStep({ event, assistantName }: StepProps) {
  if (event.type === 'local.workspace') {
    const name = baseName(payloadOf(event).path ?? '');
    const text = name ? t('在「{name}」文件夹中工作', { name }) : workText(event.label, assistantName);
    return <Capsule tone="accent" icon="folder" text={text} />;
  }
  if (event.type === 'local.tool') {
    const { text, failed, command } = localToolView(event);
    return <Capsule tone={failed ? 'failed' : 'accent'} icon={command ? 'command' : 'edit'} text={text} />;
  }
  const decision = decisionOf(event);
  if (decision === 'pending') return <LocalApprovalCard event={event} assistantName={assistantName} />;
  const text = inOneLine(askedFor(event, assistantName), decisionText(decision));
  return <Capsule tone={decision === 'deny' ? 'failed' : 'accent'} icon="approval" text={text} />;
}

/** What the worker wants to be allowed. */
function askedFor(event: RunEventDto, assistantName: string): string {
  const { description, summary } = payloadOf(event);
  return description || summary || workText(event.label, assistantName);
}

/** Sends the person to their computer, the only place where it can be allowed. */
export function LocalApprovalCard({ event, assistantName }: StepProps) {
  const { description, summary } = payloadOf(event);
  return (
    <View accessible accessibilityRole="summary" style={styles.approval}>
      <View style={styles.head}>
        <Glyph name="approval" size={15} ink={color.warning} />
        <Text tone="warning" style={styles.title}>
          {t('需要你确认')}
        </Text>
      </View>
      <Text>{askedFor(event, assistantName)}</Text>
      {description && summary && (
        <Text variant="label" tone="secondary">
          {summary}
        </Text>
      )}
      <Text variant="label" tone="secondary">
        {t('请在桌面端确认。')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  approval: {
    gap: space.xs,
    padding: space.l,
    borderRadius: radius.card,
    borderWidth: 1,
    borderColor: `${color.warning}40`,
    backgroundColor: color.warningBg,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { fontWeight: '600' },
});
