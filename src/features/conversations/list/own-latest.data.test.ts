import { fakeSite } from '@/core/http/fake-site.fixture';
import { ME, messageOf } from '@/features/messages/message.fixture';
import { conversation } from '../conversation.fixture';
import { outbox } from '../sending/own-outbox.data';
import { buildSections } from './list-rules';
import { withOwnLatest } from './own-latest.data';

const LATER = '2100-01-01T00:00:00Z';

test('a row moves up with what one says there, and back when that fails', async () => {
  const rows = [conversation({ id: 'a' }), conversation({ id: 'b', lastMessageAt: '2026-03-09T09:00:00Z' })];
  const shown = (list = rows) =>
    buildSections(withOwnLatest(list, outbox.latest)).work.map(({ id, lastMessagePreview }) => [
      id,
      lastMessagePreview,
    ]);
  const OLD = [
    ['b', null],
    ['a', null],
  ];
  const NEW = [
    ['a', '好的'],
    ['b', null],
  ];
  const say = () => outbox.send({ text: '好的' }, { conversationId: 'a', myId: ME, after: 0 });

  fakeSite({ 'POST /conversations/a/messages': { status: 403, body: { code: 'FORBIDDEN', message: '' } } });
  const refused = say();
  expect(shown()).toEqual(NEW);
  await expect(refused).rejects.toThrow();
  expect(shown()).toEqual(OLD);

  const createdAt = new Date().toISOString();
  const copy = messageOf(1, { conversationId: 'a', senderId: ME, content: { text: '好的' }, createdAt });
  fakeSite({ 'POST /conversations/a/messages': { body: copy } });
  await say();
  expect(shown()).toEqual(NEW);
  // What the site tells of a later message counts more.
  const answered = rows.map((row) =>
    row.id === 'a' ? { ...row, lastMessageAt: LATER, lastMessagePreview: '谢谢' } : row,
  );
  expect(shown(answered)[0]).toEqual(['a', '谢谢']);
});
