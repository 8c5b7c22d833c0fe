import { act, waitFor } from '@testing-library/react-native';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { sessionKey, signOut } from '@/core/session/session';
import { getServer } from '@/core/site/site-store';
import { setToken } from '@/core/site/token';
import { storage } from '@/platform/storage';
import { useTabFilters } from './task-filters.data';

const KEY = `vl.task-filters:${getServer().id}`;

test('a filter that is chosen before the stored ones are there takes none of them away, and goes with the person', async () => {
  const left = {
    assigned_to_me: { status: 'completed', keyword: '原型' },
    requests: { status: 'draft', keyword: 5 },
    ended: { status: 'cancelled', keyword: '' },
  };
  await storage.set(KEY, JSON.stringify({ owner: `${getServer().id}/lin`, value: left }));
  queryClient.setQueryData(sessionKey, { employeeId: 'lin' });
  const { result } = renderAppHook(useTabFilters);
  act(() => result.current.setFilter('created_by_me', { keyword: '文案' }));
  await waitFor(() => expect(result.current.filterOf('ended').status).toBe('cancelled'));

  // A state that a tab doesn't offer, and what is no text, count for nothing.
  const shown = (['assigned_to_me', 'created_by_me', 'requests'] as const).map(result.current.filterOf);
  expect(shown).toEqual([
    { status: '', keyword: '原型' },
    { status: '', keyword: '文案' },
    { status: '', keyword: '' },
  ]);
  const stored = JSON.parse((await storage.get(KEY)) ?? '{}');
  expect(Object.keys(stored.value)).toHaveLength(4);

  await setToken('lin-token');
  await act(() => signOut({ callServer: true }));
  expect(await storage.get(KEY)).toBeNull();
  expect(result.current.filterOf('created_by_me').keyword).toBe('');
});
