import { act } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { useOnePush } from './one-push';

function Layout() {
  useOnePush();
  return <Stack />;
}

const open = (id: string) => act(() => router.push({ pathname: '/chat/[id]', params: { id } }));
const back = () => act(() => router.back());

test('two fast taps open a screen once, and it opens again after the way back', () => {
  jest.useFakeTimers();
  const { getPathname } = renderRouter({ _layout: Layout, index: () => null, 'chat/[id]': () => null });
  open('1');
  open('1');
  back();
  expect(getPathname()).toBe('/');
  open('1');
  expect(getPathname()).toBe('/chat/1');
  open('2');
  act(() => jest.advanceTimersByTime(1000));
  open('2');
  back();
  expect(getPathname()).toBe('/chat/2');
  jest.useRealTimers();
});
