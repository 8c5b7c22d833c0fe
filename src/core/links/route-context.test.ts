import { routeContextOf } from './route-context';

test.each([
  [['(app)', 'chat', '[id]'], { id: '7' }, '7', null],
  [['(app)', 'chat', '[id]', 'settings'], { id: '7' }, null, null],
  [['(app)', 'project', '[id]'], { id: '7', c: '8' }, '8', '7'],
  [['(app)', 'project', '[id]'], { id: '7', c: '' }, null, '7'],
  [['(app)', 'tasks', '[id]'], { id: '7' }, null, null],
])('%j with %j shows the conversation %s of the space %s', (segments, params, conversationId, projectId) => {
  expect(routeContextOf(segments, params)).toEqual({ conversationId, projectId });
});
