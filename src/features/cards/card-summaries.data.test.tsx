import { waitFor } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { messageOf } from '@/features/messages/message.fixture';
import { cardKeys } from '@/features/work/cache-keys';
import { useCardSummaries } from './card-summaries.data';
import { draftOf } from './draft.fixture';

const cards = Array.from({ length: 9 }, (_, index) =>
  messageOf(index + 1, { kind: 'card', content: { draftId: `d${index + 1}` } }),
);

test('the newest cards are read first, a few at a time, and one that is gone holds up no other', async () => {
  queryClient.setQueryData(cardKeys.draft('d9'), draftOf({ id: 'd9', fields: [{ label: '优先级', value: '高' }] }));
  let most = 0;
  let now = 0;
  const draft = (id: string) => async () => {
    most = Math.max(most, ++now);
    await new Promise((done) => setTimeout(done, 5));
    now -= 1;
    return { body: draftOf({ id, title: id }) };
  };
  const ids = ['d1', 'd2', 'd3', 'd5', 'd6', 'd7', 'd8'];
  const calls = fakeSite(Object.fromEntries(ids.map((id) => [`GET /intents/drafts/${id}`, draft(id)])));
  const { result } = renderAppHook(useCardSummaries, cards);

  await waitFor(() => expect(result.current.size).toBe(8));
  expect(result.current.get('id9')).toEqual({ label: '任务', body: '写周报 · 优先级 高' });
  expect(calls[0]?.route).toBe('GET /intents/drafts/d8');
  expect(calls).toHaveLength(8);
  expect(most).toBeLessThanOrEqual(4);
});
