import { waitFor } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import { usePendingItems, usePendingNews } from './pending.data';

test('a burst of news costs few looks at what waits, of which the last one sees it all', async () => {
  let count = 0;
  const item = {
    objectType: 'task',
    objectId: 'a',
    templateKey: 'task_pending_acceptance',
    params: {},
    conversationId: null,
    messageId: null,
    createdAt: '2027-03-01T09:00:00Z',
  };
  const calls = fakeSite({
    'GET /intents/pending': () => ({
      body: Array.from({ length: count }, (_, index) => ({ ...item, id: `${index}` })),
    }),
  });
  const { result } = renderAppHook(() => {
    usePendingNews();
    return usePendingItems().data?.length;
  });
  await waitFor(() => expect(result.current).toBe(0));
  calls.length = 0;
  for (count = 1; count < 20; count++)
    await hear({ type: 'work.object.updated', objectType: 'project', objectId: 'a' });
  await waitFor(() => expect(result.current).toBe(20));
  expect(calls.length).toBeLessThan(6);
});
