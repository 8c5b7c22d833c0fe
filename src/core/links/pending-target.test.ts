import { onPendingTarget, PENDING_TTL_MS, setPendingTarget, takePendingTarget } from './pending-target';

const first = { kind: 'route', route: '/chats' } as const;
const second = { kind: 'href', href: '/chat?c=1' } as const;

test('holds the newest target until it is taken', () => {
  const heard = jest.fn();
  const stop = onPendingTarget(heard);
  setPendingTarget(first);
  setPendingTarget(second);
  stop();
  expect(heard).toHaveBeenCalledTimes(2);
  expect(takePendingTarget()).toEqual(second);
  expect(takePendingTarget()).toBeNull();
});

test('forgets a target after ten minutes', () => {
  setPendingTarget(first, 1000);
  expect(takePendingTarget(1000 + PENDING_TTL_MS)).toEqual(first);
  setPendingTarget(first, 1000);
  expect(takePendingTarget(1001 + PENDING_TTL_MS)).toBeNull();
  expect(takePendingTarget(1000)).toBeNull();
});
