import { isModalRoute } from './modal-routes';

test.each([
  ['chat/new', true],
  ['(app)/chat/new-group', true],
  ['chat/newest', false],
  ['old-tasks/new', false],
  ['(app)/settings/reminders', false],
  ['connect', true],
  ['(app)/connect', false],
  [undefined, false],
])('%s is a modal page: %s', (name, isModal) => {
  expect(isModalRoute(name)).toBe(isModal);
});
