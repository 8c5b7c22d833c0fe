import { waitFor } from '@testing-library/react-native';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient as client } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { conversation } from '../conversation.fixture';
import { allConversationsKey, refreshConversations, useAllConversationsIfKnown } from '../conversations.data';

test('the search loses the earlier work that another device deleted', async () => {
  const [gone, kept] = [conversation({ id: 'gone' }), conversation({ id: 'kept' })];
  client.setQueryData(allConversationsKey, [gone, kept]);
  fakeSite({ 'GET /conversations?all=1': { body: [kept] } });
  const { result } = renderAppHook(useAllConversationsIfKnown);
  void refreshConversations(client);
  await waitFor(() => expect(result.current.data).toEqual([kept]));
});

test('the search alone never asks for earlier work', async () => {
  const calls = fakeSite();
  renderAppHook(useAllConversationsIfKnown);
  await refreshConversations(client);
  expect(routesOf(calls)).toEqual([]);
});
