import { request } from '@/core/http/client';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { cardKeys } from './cache-keys';
import { refreshAround } from './object-writes.data';

afterEach(() => {
  jest.useRealTimers();
  queryClient.clear();
});

test('a record that can’t be read again for lack of a line keeps nobody waiting', async () => {
  fakeSite({ 'GET /approvals/a1': 'offline' });
  jest.useFakeTimers();
  const done = jest.fn();
  const record = { queryKey: cardKeys.approval('a1'), queryFn: () => request('GET', '/approvals/a1') };
  void refreshAround(queryClient, record).then(done);
  await jest.advanceTimersByTimeAsync(100);
  expect(done).toHaveBeenCalled();
});
