import type { ChatMessageDto } from '@/contracts/messages';
import { useAssistantName, useRunCard } from '../runs.data';
import { ExecutionCard } from './execution-card';

type RunCardProps = {
  message: ChatMessageDto;
  /** Shown in place of the worker's own name. */
  workerName?: string;
  controls?: boolean;
};

/** The run that writes a message. */
export function RunCard({ message, ...rest }: RunCardProps) {
  const runId = message.generation?.runId;
  return runId ? <LoadedRun runId={runId} messageId={message.id} {...rest} /> : null;
}

type LoadedRunProps = Omit<RunCardProps, 'message'> & { runId: string; messageId: string };

function LoadedRun({ runId, messageId, workerName, controls }: LoadedRunProps) {
  const { data: card } = useRunCard(runId);
  const assistantName = useAssistantName();
  if (!card || (card.messageId && card.messageId !== messageId)) return null;
  const shown = workerName ? { ...card, digitalEmployeeName: workerName } : card;
  return <ExecutionCard card={shown} assistantName={assistantName} controls={controls} />;
}
