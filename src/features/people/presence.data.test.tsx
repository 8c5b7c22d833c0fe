import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { getSocket } from '@/core/socket/socket';
import { usePresence } from './presence.data';

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

const hear = (employeeId: string, online: boolean) =>
  act(async () => {
    for (const listener of getSocket().listeners('event')) listener({ type: 'presence.changed', employeeId, online });
  });

afterEach(() => queryClient.clear());

test('the same people are asked for once, and their coming and going needs no further call', async () => {
  const calls = fakeSite({ 'GET /presence?ids=a%2Cb': { body: { online: ['a'] } } });
  const one = renderHook(() => usePresence(['b', 'a', 'b', null]), { wrapper });
  const other = renderHook(() => usePresence(['a', undefined, 'b']), { wrapper });
  await waitFor(() => expect([...one.result.current]).toEqual(['a']));

  await hear('b', true);
  await hear('a', false);
  await hear('stranger', true);
  await waitFor(() => expect([...one.result.current]).toEqual(['b']));
  expect(other.result.current).toEqual(one.result.current);
  expect(routesOf(calls)).toEqual(['GET /presence?ids=a%2Cb']);
});

test('nobody needs no call', () => {
  const calls = fakeSite();
  const { result } = renderHook(() => usePresence([null, '']), { wrapper });
  expect([result.current.size, calls.length]).toEqual([0, 0]);
});

test('many people are asked for in parts, as an address takes only so many', async () => {
  const ids = Array.from({ length: 150 }, (_, index) => String(1000 + index));
  const parts = [ids.slice(0, 100), ids.slice(100)];
  fakeSite(
    Object.fromEntries(parts.map((part) => [`GET /presence?ids=${part.join('%2C')}`, { body: { online: [part[0]] } }])),
  );
  const { result } = renderHook(() => usePresence(ids), { wrapper });
  await waitFor(() => expect([...result.current]).toEqual(['1000', '1100']));
});
