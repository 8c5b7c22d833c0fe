import type { ChatMessageDto } from '@/contracts/messages';
import { messageOf } from '@/features/messages/message.fixture';
import { type SearchOptions, searchMessages } from './history-search';
import type { HistoryTab } from './hits';

const file = (name: string, size = 1) => ({ fileRecordId: name, name, size });
const plan = messageOf(3, {
  content: { text: '计划 Plan 在这里', attachments: [file('plan.pdf'), file('Plan 封面.PNG')] },
});
const card = messageOf(4, {
  kind: 'card',
  senderType: 'assistant',
  content: { objectType: 'task', title: '准备评审', description: '周五之前' },
});
const photos = ['现场.jpg', '合影.jpg', '流程.pdf'];
const photo = messageOf(5, { content: { text: '', attachments: photos.map((name) => file(name)) } });
const newestFirst = [
  messageOf(1, { kind: 'system_note', content: { text: '陈志远创建了群聊' } }),
  messageOf(2, { senderType: 'assistant', content: { text: '我是你的助理', welcome: true } }),
  plan,
  card,
  photo,
].reverse();

const found = (query: string, tab: HistoryTab = 'all', options?: SearchOptions) =>
  searchMessages(newestFirst, query, tab, options).map(({ kind, snippet }) => `${kind}: ${snippet}`);

test.each<[query: string, tab: HistoryTab, hits: string[]]>([
  ['', 'all', ['image: 现场.jpg', 'card: 准备评审 · 周五之前', 'message: 计划 Plan 在这里']],
  [' PLAN ', 'all', ['message: 计划 Plan 在这里']],
  ['plan', 'attachment', ['attachment: plan.pdf']],
  ['plan', 'image', ['image: Plan 封面.PNG']],
  ['', 'image', ['image: 现场.jpg', 'image: 合影.jpg', 'image: Plan 封面.PNG']],
  ['任务', 'card', ['card: 准备评审 · 周五之前']],
  ['plan', 'card', []],
  ['群聊', 'all', []],
  ['助理', 'all', []],
])('“%s” in the tab “%s”', (query, tab, hits) => expect(found(query, tab)).toEqual(hits));

test('a text is found both as written and as the reader sees it', () => {
  const displayText = ({ content }: ChatMessageDto) => (content.text ? 'The plan is here' : '');
  expect(found('在这里', 'message', { displayText })).toEqual(['message: The plan is here']);
  expect(found('is here', 'message', { displayText })).toEqual(['message: The plan is here']);
});

test('a card is found by what it says now, and by what its message said', () => {
  const summaryOf = ({ id }: ChatMessageDto) =>
    id === card.id ? { label: '会议', body: '评审改期 · 地点 三楼' } : undefined;
  for (const query of ['三楼', '会议', '周五之前'])
    expect(found(query, 'card', { summaryOf })).toEqual(['card: 评审改期 · 地点 三楼']);
});
