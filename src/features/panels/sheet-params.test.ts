import { sheetParams } from './sheet-params';

const task = { type: 'task', id: 't', message: null, from: undefined, focus: undefined };

test.each([
  ['an object alone', { type: 'task', id: 't' }, task],
  [
    'all that a card adds',
    { type: 'meeting', id: 't', m: '1', c: '2', from: '3', focus: 'feedback' },
    { type: 'meeting', id: 't', message: { id: '1', conversationId: '2' }, from: '3', focus: 'feedback' },
  ],
  ['a message without its conversation', { type: 'task', id: 't', m: '1', c: '' }, task],
  ['parameters that came twice', { type: 'task', id: 't', m: ['1', '2'], c: '2', focus: 'agenda' }, task],
  ['an unknown type', { type: 'Task', id: 't' }, null],
  ['what opens as something else', { type: 'meeting_invitation', id: 't' }, null],
  ['no id', { type: 'task', id: '' }, null],
])('a link with %s', (_, given, shown) => {
  expect(sheetParams(given)).toEqual(shown);
});
