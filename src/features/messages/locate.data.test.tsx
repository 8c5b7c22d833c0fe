import { renderHook } from '@testing-library/react-native';
import { requestLocate, useLocateRequests } from './locate.data';

type Props = { id: string | null; locate: (messageId: string) => void };

const openScreen = (initialProps: Props) =>
  renderHook(({ id, locate }: Props) => useLocateRequests(id, locate), { initialProps });

test('a message is shown by every open screen of its conversation, and by none that has closed', () => {
  const [chat, later, space] = [jest.fn(), jest.fn(), jest.fn()];
  const screen = openScreen({ id: 'a', locate: chat });
  const other = openScreen({ id: 'a', locate: space });
  expect(requestLocate('b', 'm1')).toBe(false);

  screen.rerender({ id: 'a', locate: later });
  expect(requestLocate('a', 'm1')).toBe(true);
  expect([chat, later, space].map(({ mock }) => mock.calls)).toEqual([[], [['m1']], [['m1']]]);

  screen.rerender({ id: 'b', locate: later });
  other.unmount();
  expect([requestLocate('a', 'm2'), requestLocate('b', 'm2')]).toEqual([false, true]);
  screen.rerender({ id: null, locate: later });
  expect(requestLocate('b', 'm3')).toBe(false);
});
