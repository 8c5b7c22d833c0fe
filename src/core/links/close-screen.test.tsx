import { act } from '@testing-library/react-native';
import { type Href, router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { useCloseScreen } from './close-screen';

let close: () => void;
function Settings() {
  close = useCloseScreen({ id: '1', list: '/' });
  return null;
}
function Form() {
  close = useCloseScreen();
  return null;
}

test.each<[string, Href[], string, Href?]>([
  ['the screen in front', ['/tasks/new'], '/chat/1'],
  ['one that lies below another', ['/tasks/new', '/chat/2'], '/chat/2', '/chat/1'],
  ['all screens of what has ended', ['/chat/1/settings', '/chat/2'], '/chat/2', '/'],
])('closes %s, and no other', (_, opened, shown, below = '/') => {
  const none = () => null;
  const routes = {
    _layout: Stack,
    index: none,
    'chat/[id]/index': none,
    'chat/[id]/settings': Settings,
    'tasks/new': Form,
  };
  const { getPathname } = renderRouter(routes);
  for (const path of ['/chat/1' as Href, ...opened]) act(() => router.push(path));
  act(() => close());
  expect(getPathname()).toBe(shown);
  act(() => router.back());
  expect(getPathname()).toBe(below);
});
