import { setIconBadge } from '@/platform/notifications';
import { showBadge } from './badge';

jest.mock('@/platform/notifications');
const set = jest.mocked(setIconBadge);

test('tells the system whole numbers, each once, unless it failed', async () => {
  set.mockResolvedValue();
  for (const count of [3.7, 3, -2, Number.NaN, 5]) showBadge(count);
  set.mockRejectedValueOnce(new Error('no launcher'));
  showBadge(6);
  await Promise.resolve();
  await Promise.resolve();
  showBadge(6);
  expect(set.mock.calls.flat()).toEqual([3, 0, 5, 6, 6]);
});
