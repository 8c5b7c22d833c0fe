import { setIconBadge, shownNotifications } from '@/platform/notifications';
import { showBadge } from './badge';

jest.mock('@/platform/notifications');
const set = jest.mocked(setIconBadge);
const settle = () => new Promise((done) => setTimeout(done));

beforeEach(() => {
  set.mockReset().mockResolvedValue();
  jest.mocked(shownNotifications).mockResolvedValue([]);
});

test('tells the system whole numbers, each once, unless it failed', async () => {
  for (const count of [3.7, 3, -2, Number.NaN]) showBadge(count);
  await settle();
  showBadge(5);
  set.mockRejectedValueOnce(new Error('no launcher'));
  showBadge(6);
  await settle();
  showBadge(6);
  expect(set.mock.calls.flat()).toEqual([3, 0, 5, 6, 6]);
});

test('leaves the notice of a call in the shade, which the number zero would empty', async () => {
  const call = { id: '1', date: 0, title: '', body: '', sources: [{ kind: 'call', href: '/chat?call=1' }] };
  jest.mocked(shownNotifications).mockResolvedValue([call]);
  showBadge(2);
  showBadge(0);
  await settle();
  expect(set.mock.calls.flat()).toEqual([2]);
  jest.mocked(shownNotifications).mockResolvedValue([]);
  showBadge(0);
  await settle();
  expect(set.mock.calls.flat()).toEqual([2, 0]);
});
