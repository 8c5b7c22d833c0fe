import { type PushData, pushDataOf } from './push-data';

const data = (fields: Partial<PushData>): PushData => ({
  href: null,
  tag: null,
  kind: null,
  conversationId: null,
  ...fields,
});

test.each([
  [
    'fields of its own',
    [{ href: '/a', tag: 't', kind: 'call', conversationId: '7' }],
    data({ href: '/a', tag: 't', kind: 'call', conversationId: '7' }),
  ],
  ['values that are none', [{ href: 'null', tag: '', kind: 'sms', conversationId: 7 }], data({})],
  ['JSON as a text', ['{"href":"/a"}'], data({ href: '/a' })],
  ['what is no record', [null, undefined, 'plain', '{broken', ['/a'], 7], data({})],
  [
    'a later place that leads somewhere, with what an earlier one knows',
    [{ tag: 't', kind: 'reminder', conversationId: '7' }, { kind: 'message' }, { href: '/a', conversationId: '8' }],
    data({ href: '/a', kind: 'reminder', conversationId: '8' }),
  ],
  [
    'a tag alone',
    [{}, { tag: 'conversation:7' }],
    data({ tag: 'conversation:7', kind: 'message', conversationId: '7' }),
  ],
  ['the first place that knows anything', [{}, { tag: 't' }, { kind: 'call' }], data({ tag: 't' })],
])('reads %s', (_, sources, expected) => {
  expect(pushDataOf(sources)).toEqual(expected);
});
