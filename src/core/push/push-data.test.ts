import { callIdOf, type PushData, pushDataOf } from './push-data';
import { routeContextOf } from './route-context';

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
  ['the first place that knows anything', [{}, { tag: 't' }, { kind: 'call' }], data({ tag: 't' })],
])('reads %s', (_, sources, expected) => {
  expect(pushDataOf(sources)).toEqual(expected);
});

test.each([
  ['/chat?c=1&call=a%2Fb&x=1', 'a/b'],
  ['/chat?call=7#end', '7'],
  ['/chat?recall=7', null],
  ['/chat?call=', null],
  ['/chat?call=%E0', null],
  [null, null],
])('%s leads to the call %s', (href, id) => {
  expect(callIdOf(href)).toBe(id);
});

test.each([
  [['(app)', 'chat', '[id]'], { id: '7' }, '7'],
  [['(app)', 'chat', '[id]', 'settings'], { id: '7' }, null],
  [['(app)', 'project', '[id]'], { id: '7', c: '8' }, '8'],
  [['(app)', 'project', '[id]'], { id: '7', c: '' }, null],
  [['(app)', 'tasks', '[id]'], { id: '7' }, null],
])('%j with %j shows the conversation %s', (segments, params, conversationId) => {
  expect(routeContextOf(segments, params)).toEqual({ conversationId });
});
