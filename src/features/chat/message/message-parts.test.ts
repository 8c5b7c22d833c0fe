import { messageOf } from '@/features/messages/message.fixture';
import { actionsOf } from './body-rules';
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
