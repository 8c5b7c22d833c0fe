import {
  onPendingTarget,
  PENDING_TTL_MS,
  type PendingTarget,
  parkAgain,
  setPendingTarget,
  takePendingTarget,
} from './pending-target';

const first = { kind: 'route', route: '/chats' } as const;
const second = { kind: 'href', href: '/chat?c=1' } as const;

test('holds the newest target until it is taken', () => {
  const heard = jest.fn();
  const stop = onPendingTarget(heard);
  setPendingTarget(first);
  setPendingTarget(second);
  stop();
  expect(heard).toHaveBeenCalledTimes(2);
  expect(takePendingTarget('lin')).toEqual(second);
  expect(takePendingTarget('lin')).toBeNull();
});

test('forgets a target after ten minutes', () => {
  setPendingTarget(first, 1000);
  expect(takePendingTarget('lin', 1000 + PENDING_TTL_MS)).toEqual(first);
  setPendingTarget(first, 1000);
  expect(takePendingTarget('lin', 1001 + PENDING_TTL_MS)).toBeNull();
  expect(takePendingTarget('lin', 1000)).toBeNull();
});

test('what somebody was turned away from waits for nobody else, and gives way to what they tapped since', () => {
  const turnAway = (newer?: PendingTarget) => {
    setPendingTarget(first);
    takePendingTarget('lin');
    if (newer) setPendingTarget(newer);
    parkAgain('lin');
  };
  turnAway();
  expect(takePendingTarget('lin')).toEqual(first);
  turnAway();
  expect([takePendingTarget('chen'), takePendingTarget('lin')]).toEqual([null, null]);
  turnAway(second);
  expect(takePendingTarget('lin')).toEqual(second);
});
