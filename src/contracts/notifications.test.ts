import { NotificationBadgeDto, NotificationSubscriptionInput } from './notifications';

const endpoint = 'https://push.example/1';
const keys = { p256dh: 'k', auth: 'a' };

test.each([
  [{ endpoint }, ['keys']],
  [{ endpoint, keys: { ...keys, auth: '' } }, ['keys']],
  [{ endpoint, keys }, []],
  [{ channel: 'fcm', endpoint: 'token' }, []],
  [{ channel: 'fcm', endpoint: 'x'.repeat(2001), userAgent: 'x'.repeat(301) }, ['endpoint', 'userAgent']],
])('the subscription %j fails on %j', (input, fields) => {
  const { error } = NotificationSubscriptionInput.safeParse(input);
  expect(error?.issues.map((issue) => issue.path[0]) ?? []).toEqual(fields);
});

test('a badge never counts below nothing', () => {
  expect(NotificationBadgeDto.safeParse({ conversations: 0, reminders: 2, total: 2 }).success).toBe(true);
  expect(NotificationBadgeDto.safeParse({ conversations: -1, reminders: 2, total: 1 }).success).toBe(false);
});
