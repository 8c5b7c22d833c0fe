import { act } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { useLoneScreen } from './lone-screen';

function Screen() {
  useLoneScreen();
  return null;
}

test('a chat that opens again is left once, and so is each other one', () => {
  const none = () => null;
  const routes = { _layout: Stack, index: none, 'chat/[id]/index': Screen, 'chat/[id]/settings': none };
  const { getPathname } = renderRouter(routes);
  for (const path of ['/chat/1', '/chat/1/settings', '/chat/2', '/chat/1', '/chat/2', '/chat/1'] as Href[])
    act(() => router.push(path));
  const way = [getPathname()];
  while (router.canGoBack()) {
    act(() => router.back());
    way.push(getPathname());
  }
  expect(way).toEqual(['/chat/1', '/chat/2', '/chat/1/settings', '/']);
});
