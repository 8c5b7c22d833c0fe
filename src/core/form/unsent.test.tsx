import { act } from '@testing-library/react-native';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { sessionKey, signOut } from '@/core/session/session';
import { useBesideText, useUnsentText } from './unsent';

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

test('what is chosen beside a text is there again with that, and alone never', () => {
  const open = () =>
    renderAppHook(() => ({ text: useUnsentText('a reason'), scope: useBesideText('a reason', 'this') }));
  for (const [written, scope] of [
    ['', 'this'],
    ['搬家', 'all'],
  ] as const) {
    const { result, unmount } = open();
    act(() => result.current.scope[1]('all'));
    act(() => result.current.text[1](written));
    unmount();
    expect(open().result.current.scope[0]).toBe(scope);
  }
});
