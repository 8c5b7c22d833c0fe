import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { draftQuery, refreshAround } from './cards.data';

afterEach(() => {
  jest.useRealTimers();
  queryClient.clear();
});

test('a card that can’t be read again for lack of a line keeps nobody waiting', async () => {
  fakeSite({ 'GET /intents/drafts/d1': 'offline' });
  jest.useFakeTimers();
  const done = jest.fn();
  void refreshAround(queryClient, draftQuery('d1')).then(done);
  await jest.advanceTimersByTimeAsync(100);
  expect(done).toHaveBeenCalled();
});
