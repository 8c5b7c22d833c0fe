import { act } from '@testing-library/react-native';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { sessionKey, signOut } from '@/core/session/session';
import { getServer } from '@/core/site/site-store';
import { storage } from '@/platform/storage';
import { usePageForm } from './page-form';
import { useUnsentText } from './unsent';

test('words that come back after their writer has signed out show to nobody else', async () => {
  queryClient.setQueryData(sessionKey, { employeeId: 'lin' });
  const { result, rerender } = renderAppHook(() => useUnsentText('a space'));
  const [, keep] = result.current;
  act(() => keep('half'));
  expect(result.current[0]).toBe('half');
  await act(() => signOut());
  queryClient.setQueryData(sessionKey, { employeeId: 'chen' });
  act(() => keep('half'));
  rerender({});
  expect(result.current[0]).toBe('');
});

test('what an older build has left half written is still there', async () => {
  const value = { 'form: a task 0': JSON.stringify({ title: '核对合同' }), '/tasks/t1/said': '还差两张图' };
  await storage.set(`vl.unsent-texts:${getServer().id}`, JSON.stringify({ owner: `${getServer().id}/wei`, value }));
  await act(async () => queryClient.setQueryData(sessionKey, { employeeId: 'wei' }));
  const { result } = renderAppHook(() => ({
    task: usePageForm('a task', { title: '' }).values,
    said: useUnsentText('/tasks/t1/said')[0],
  }));
  expect(result.current).toEqual({ task: { title: '核对合同' }, said: '还差两张图' });
});
