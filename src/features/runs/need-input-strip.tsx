import { NeedInputPrompt } from './need-input-prompt';
import { useConversationRuns } from './runs.data';

/** The question that a run of the conversation waits on. */
export function NeedInputStrip({ conversationId, isLow }: { conversationId: string; isLow?: boolean }) {
  const { waiting, answer } = useConversationRuns(conversationId);
  if (!waiting) return null;
  return (
    <NeedInputPrompt key={waiting.id} request={waiting} isLow={isLow} onAnswer={(reply) => answer(waiting, reply)} />
  );
}
