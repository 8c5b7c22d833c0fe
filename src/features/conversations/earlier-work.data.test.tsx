import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient as client } from '@/core/query/query-client';
import { conversation } from './conversation.fixture';
import { allConversationsKey, refreshConversations, useAllConversationsIfKnown } from './conversations.data';

const known = () =>
  renderHook(useAllConversationsIfKnown, {
    wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider>,
  }).result;

afterEach(() => client.clear());

test('the search loses the earlier work that another device deleted', async () => {
  const [gone, kept] = [conversation({ id: 'gone' }), conversation({ id: 'kept' })];
  client.setQueryData(allConversationsKey, [gone, kept]);
  fakeSite({ 'GET /conversations?all=1': { body: [kept] } });
  const result = known();
  void refreshConversations(client);
  await waitFor(() => expect(result.current.data).toEqual([kept]));
});

test('the search alone never asks for earlier work', async () => {
  const calls = fakeSite();
  known();
  await refreshConversations(client);
  expect(routesOf(calls)).toEqual([]);
});
