import { messageOf } from '@/features/messages/message.fixture';
import { alertStore, closeAlerts } from '@/platform/alert.web';
import { confirmStop } from './stop-question';

const ME = 'me';
const said = (seq: number, text: string, senderId = ME) =>
  messageOf(seq, { senderType: 'user', senderId, content: { text } });
const reply = (seq: number, runId: string | null, status: 'streaming' | 'stopped' = 'streaming') =>
  messageOf(seq, { senderType: 'assistant', generation: { status, runId, startedAt: undefined } });
const comparison = [said(1, '调研竞品'), reply(2, 'run')];

test.each([
  ['the latest work', comparison, 2, null],
  ['with a colleague’s words below it', [...comparison, said(3, '早', 'chen')], 2, null],
  ['below which an answer was stopped', [...comparison, reply(3, null, 'stopped')], 2, '「调研竞品」还没有做完。'],
  ['below which somebody has just asked more', [...comparison, said(3, '早')], 2, '「调研竞品」还没有做完。'],
  ['an answer, which is soon written again', [said(1, '早'), reply(2, null), said(3, '还有')], 2, null],
])('%s ends at once, or is named first', async (_, messages, seq, question) => {
  const { id } = messages.find((message) => message.seq === seq)!;
  const answer = confirmStop(messages, id, ME);
  expect(alertStore.current()?.message ?? null).toBe(question);
  closeAlerts();
  expect(await answer).toBe(question === null);
});
