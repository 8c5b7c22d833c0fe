import { StyleSheet, View } from 'react-native';
import type { RunEventDto } from '@/contracts/runs';
import { inOneLine, space, Text } from '@/ui';
import {
  capsuleOf,
  hideLocalWorker,
  isSpoken,
  knowledgeSources,
  stepDetail,
  stepLabel,
  webSources,
} from '../run-texts';
import { Capsule } from './capsule';
import { RunSources } from './run-sources';

type ExecutionStepProps = { event: RunEventDto; assistantName: string };

/** One step of a run, other than those of the desktop worker. */
export function ExecutionStep({ event, assistantName }: ExecutionStepProps) {
  const label = hideLocalWorker(stepLabel(event), assistantName);
  if (isSpoken(event)) return <Text>{label}</Text>;
  const web = webSources(event);
  const detail = stepDetail(event, web.length > 0);
  const isAnswer = event.type === 'input_received';
  const text = inOneLine(label, isAnswer ? detail : hideLocalWorker(detail, assistantName));
  return (
    <View style={styles.step}>
      <Capsule {...capsuleOf(event)} text={text} />
      <RunSources knowledge={knowledgeSources(event)} web={web} />
    </View>
  );
}

const styles = StyleSheet.create({ step: { gap: space.xs } });
