import { waitFor } from '@testing-library/react-native';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import { usePresence } from './presence.data';

const hearPresence = (employeeId: string, online: boolean) => hear({ type: 'presence.changed', employeeId, online });

test('the same people are asked for once, and their coming and going needs no further call', async () => {
  const calls = fakeSite({ 'GET /presence?ids=a%2Cb': { body: { online: ['a'] } } });
  const one = renderAppHook(() => usePresence(['b', 'a', 'b', null]));
  const other = renderAppHook(() => usePresence(['a', undefined, 'b']));
  await waitFor(() => expect([...one.result.current!]).toEqual(['a']));

  await hearPresence('b', true);
  await hearPresence('a', false);
  await hearPresence('stranger', true);
  await waitFor(() => expect([...one.result.current!]).toEqual(['b']));
  expect(other.result.current).toEqual(one.result.current);
  expect(routesOf(calls)).toEqual(['GET /presence?ids=a%2Cb']);
});

test('nobody needs no call', () => {
  const calls = fakeSite();
  const { result } = renderAppHook(() => usePresence([null, '']));
  expect([result.current, calls.length]).toEqual([undefined, 0]);
});

test('many people are asked for in parts, as an address takes only so many', async () => {
  const ids = Array.from({ length: 150 }, (_, index) => String(1000 + index));
  const parts = [ids.slice(0, 100), ids.slice(100)];
  fakeSite(
    Object.fromEntries(parts.map((part) => [`GET /presence?ids=${part.join('%2C')}`, { body: { online: [part[0]] } }])),
  );
  const { result } = renderAppHook(() => usePresence(ids));
  await waitFor(() => expect([...result.current!]).toEqual(['1000', '1100']));
});
