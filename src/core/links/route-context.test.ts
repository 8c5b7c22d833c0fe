import { routeContextOf } from './route-context';

test.each([
  [['(app)', 'chat', '[id]'], { id: '7' }, '7'],
  [['(app)', 'chat', '[id]', 'settings'], { id: '7' }, null],
  [['(app)', 'project', '[id]'], { id: '7', c: '8' }, '8'],
  [['(app)', 'project', '[id]'], { id: '7', c: '' }, null],
  [['(app)', 'tasks', '[id]'], { id: '7' }, null],
])('%j with %j shows the conversation %s', (segments, params, conversationId) => {
  expect(routeContextOf(segments, params)).toEqual({ conversationId });
});
