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

beforeEach(() => void jest.useFakeTimers());
afterEach(() => {
  act(() => jest.runOnlyPendingTimers());
  jest.useRealTimers();
});

test('two fast taps open a screen once, and it opens again after the way back', () => {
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
});

test('whoever has gone on to another screen can open the first one again at once', () => {
  const { getPathname } = renderRouter({ _layout: Layout, index: () => null, 'chat/[id]': () => null });
  for (const id of ['1', '2', '1']) open(id);
  expect(getPathname()).toBe('/chat/1');
});

test('two fast taps on what opens one screen above another open each once', () => {
  const { getPathname } = renderRouter({ _layout: Layout, index: () => null, 'chat/[id]': () => null });
  const openBoth = () =>
    act(() => {
      for (const id of ['1', '2']) router.push({ pathname: '/chat/[id]', params: { id } });
    });
  openBoth();
  openBoth();
  expect(getPathname()).toBe('/chat/2');
  back();
  expect(getPathname()).toBe('/chat/1');
  back();
  expect(getPathname()).toBe('/');
});
