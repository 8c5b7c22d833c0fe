import { act, waitFor } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { useMemory, useMemoryWrites } from './memory.data';

test('what another device has deleted leaves the list with the attempt to delete it here', async () => {
  const item = {
    id: '1',
    section: 'preference',
    content: '用中文回复',
    source: 'user',
    updatedAt: '2026-06-01T00:00:00Z',
  };
  const memory = { items: [item], prefs: { remember: true, use: true }, caps: { content: 200 }, extractedAt: null };
  fakeSite({
    'GET /settings/memory': { body: memory },
    'DELETE /settings/memory/items/1': () => {
      memory.items = [];
      return { status: 404 };
    },
  });
  const { result } = renderAppHook(() => ({ memory: useMemory().memory, ...useMemoryWrites() }));
  await waitFor(() => expect(result.current.memory?.items).toHaveLength(1));
  await act(() => result.current.remove('1'));
  await waitFor(() => expect(result.current.memory?.items).toEqual([]));
});
