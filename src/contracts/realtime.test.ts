import { ServerEvent } from './realtime';
import { SERVER_EVENTS } from './realtime.fixture';

test.each(Object.values(SERVER_EVENTS))('$type arrives whole', (event) => {
  expect(ServerEvent.parse(JSON.parse(JSON.stringify(event)))).toEqual(event);
});

test('a message keeps what its content carries and drops strange fields around it', () => {
  const created = SERVER_EVENTS['conversation.message.created'];
  const content = { ...created.message.content, sticker: { pack: 'axiu', id: 'hi' } };
  const event = ServerEvent.parse({ ...created, message: { ...created.message, content, strange: 1 } });
  expect(event).toEqual({ ...created, message: { ...created.message, content } });
});

test.each([
  null,
  'run.delta',
  { type: 'conversation.exploded' },
  { type: 'constructor' },
  { ...SERVER_EVENTS['run.delta'], text: null },
  { ...SERVER_EVENTS['work.object.updated'], objectType: 'planet' },
  { ...SERVER_EVENTS['conversation.updated'], patch: [] },
])('a malformed event fails without throwing: %j', (payload) => {
  expect(ServerEvent.safeParse(payload).success).toBe(false);
});
