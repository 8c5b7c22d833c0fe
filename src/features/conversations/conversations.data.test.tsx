import { waitFor } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { conversation } from './conversation.fixture';
import { useConversations } from './conversations.data';

test('a list that begins under another screen shows what the site answers', async () => {
  fakeSite({ 'GET /conversations': { body: [conversation({ type: 'assistant' })] } });
  const { result } = renderAppHook(() => useConversations({ told: false }));
  await waitFor(() => expect(result.current.data).toHaveLength(1));
});
