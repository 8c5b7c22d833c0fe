import { act } from '@testing-library/react-native';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { sessionKey, signOut } from '@/core/session/session';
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
