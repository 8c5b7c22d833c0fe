import type { ChatMessageDto } from '@/contracts/messages';
import { messageOf } from '@/features/messages/message.fixture';
import { actionsOf, type ConversationType, labelIn, quotedIn } from './body-rules';
import { partsOf } from './message-parts';

const hi = { pack: 'axiu', id: 'hi' };
const unknown = { pack: 'axiu', id: 'bye' };

// An assistant may say something and add a sticker; the words must not give way to the picture.
test.each([
  ['a sticker by itself', { text: '[表情] 嗨', sticker: hi }, false],
  ['words with a sticker', { text: '早上好，今天有三件事。', sticker: hi }, true],
  ['a sticker without a picture', { text: '[表情] 再见', sticker: unknown }, true],
])('%s shows its words: %p', (_, content, shown) => {
  const message = messageOf(1, { content, senderType: 'assistant' });
  const facts = { conversationType: 'assistant', mine: false, retry: false } as const;
  expect(partsOf(message, facts).includes('words')).toBe(shown);
  expect('quote' in actionsOf(message, facts)).toBe(shown);
});

const photo = { fileRecordId: 'f1', name: 'Photo.PNG', size: 1 };
const clip = { fileRecordId: 'f2', name: 'clip.mp4', size: 1 };
const quote = { kind: 'message', refId: '1', title: '我' };
const stopped = { status: 'stopped', runId: null } as const;

test.each<[string, ChatMessageDto['content'], ChatMessageDto['generation'], ConversationType, boolean]>([
  ['pictures and videos', { text: ' ', attachments: [photo, clip] }, null, 'group', false],
  ['a picture that answers something', { attachments: [photo], quote }, null, 'group', true],
  ['pictures of a reply that was stopped', { attachments: [photo] }, stopped, 'assistant', true],
])('%s have a bubble: %p', (_, content, generation, conversationType, shown) => {
  const message = messageOf(1, { content, generation, senderType: 'assistant' });
  expect(partsOf(message, { conversationType, mine: false, retry: false }).includes('words')).toBe(shown);
});

test.each([
  ['is at work', { text: '' }, 'streaming', 'work', ['run']],
  ['writes', { text: '第一' }, 'streaming', 'assistant', ['run', 'words']],
  ['was stopped', { text: '已停止执行。' }, 'stopped', 'assistant', ['run']],
  ['was stopped while it wrote', { text: '第一' }, 'stopped', 'assistant', ['run', 'words']],
  ['left a file', { text: '', attachments: [{ fileRecordId: 'f' }] }, 'stopped', 'work', ['run', 'files']],
  ['works among people', { text: '好' }, 'complete', 'group', ['words']],
] as const)('a run that %s', (_, content, status, conversationType, parts) => {
  const generation = { status, runId: 'run' };
  const message = messageOf(1, {
    content: { ...content },
    senderType: 'assistant',
    generation,
  } as Partial<ChatMessageDto>);
  expect(partsOf(message, { conversationType, mine: false, retry: false })).toEqual(parts);
});

test.each(['assistant', 'work', 'group'] as const)(
  'a quote in a chat of type %s names a reply as it is signed',
  (type) => {
    const senderName = '林晓雯的助理';
    expect(quotedIn(type, senderName)).toBe(labelIn(type, messageOf(1, { senderType: 'assistant', senderName })));
  },
);
