import { fireEvent, render, screen } from '@testing-library/react-native';
import { useToast } from '@/ui';
import { ChatHeaderActions } from './chat-header';
import type { CallControl } from './header-facts';

const BUSY = '你正在通话中';

beforeEach(() => useToast.setState({ message: null }));

test.each<[label: string, live: CallControl['live'], blocked: string | null, refused: boolean]>([
  ['语音通话', null, null, false],
  ['语音通话', null, BUSY, true],
  ['加入通话', { kind: 'join', count: 0 }, null, false],
  ['加入通话 · 3', { kind: 'join', count: 3 }, BUSY, true],
  ['通话中', { kind: 'inCall' }, BUSY, false],
])('the call button "%s" of %j, blocked by %j', (name, live, blocked, refused) => {
  const onPress = jest.fn();
  render(<ChatHeaderActions call={{ live, blocked, onPress }} />);
  fireEvent.press(screen.getByRole('button', { name }));
  expect(onPress).toHaveBeenCalledTimes(refused ? 0 : 1);
  expect(useToast.getState().message).toBe(refused ? BUSY : null);
});
