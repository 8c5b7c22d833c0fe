import type { ChatMessageDto } from '@/contracts/messages';
import { ME, messageOf } from '@/features/messages/message.fixture';
import { type Heard, hear, toldAloud } from './spoken-news';

const reply = (seq: number, status: 'streaming' | 'complete' | 'stopped' | 'failed', text = '好的') =>
  messageOf(seq, { senderType: 'assistant', senderName: null, generation: { status, runId: null }, content: { text } });

/** What is said while one list of messages after the other shows. */
function saidOf(...lists: ChatMessageDto[][]): string[][] {
  let heard: Heard | null = null;
  return lists.map((messages) => {
    const next = hear(messages, heard, ME);
    heard = next.heard;
    return next.news.map((message) => toldAloud(message, 'assistant'));
  });
}

test('each message of others is said once, and a reply when it has ended', () => {
  const mine = messageOf(3, { senderId: ME });
  const later = messageOf(5);
  expect(
    saidOf(
      [messageOf(1), reply(2, 'streaming', '我')],
      [messageOf(1), reply(2, 'streaming', '我先查'), mine],
      [messageOf(0), messageOf(1), reply(2, 'complete', '**我先**查一下[1]'), mine, reply(4, 'streaming')],
      [reply(2, 'complete', '改过的'), mine, reply(4, 'failed'), later],
      [mine, reply(4, 'streaming'), later],
      [mine, reply(4, 'stopped'), later],
    ),
  ).toEqual([[], [], ['我的助理：我先查一下'], ['我的助理：生成失败', '陈志远：m5'], [], ['我的助理：已停止生成']]);
});

test.each<[string, Partial<ChatMessageDto>]>([
  ['陈志远：见附件, 报价.pdf', { content: { text: '见附件', attachments: [{ fileRecordId: 'f', name: '报价.pdf' }] } }],
  ['陈志远：任务, 订会议室', { kind: 'card', content: { objectType: 'task', title: '订会议室', text: '订会议室' } }],
  ['陈志远：[表情] 嗨', { content: { text: '[表情] 嗨', sticker: { pack: 'axiu', id: 'hi' } } }],
  ['陈志远：[语音通话]', { kind: 'call', content: {} }],
])('"%s"', (said, message) => {
  expect(toldAloud(messageOf(1, message), 'direct')).toBe(said);
});
