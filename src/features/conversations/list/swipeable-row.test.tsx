import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import type { RowAction } from './list-rules';
import { SWIPE_ACTION_WIDTH } from './swipe-actions';
import { SwipeableRow } from './swipeable-row';

const archive: RowAction = { key: 'archive', label: '归档' };
const refused: RowAction = { key: 'delete', label: '删除', disabledReason: '群主需先解散群聊' };
const onAction = jest.fn();
const onWillOpen = jest.fn();

const row = (actions: RowAction[]) => (
  <SwipeableRow actions={actions} onAction={onAction} onWillOpen={onWillOpen}>
    {() => <Text>陈志远</Text>}
  </SwipeableRow>
);

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  render(row([archive, refused]));
});
afterEach(() => jest.useRealTimers());

const finger = (event: string, pageX: number, timestamp: number) =>
  fireEvent(screen.getByTestId('swipeable-row'), event, { nativeEvent: { pageX, pageY: 0, timestamp } });

/** Moves a finger sideways in a second, or in the milliseconds given, and lets go. */
function swipe(distance: number, duration = 1000) {
  finger('responderGrant', 300, 0);
  finger('responderMove', 300 + distance, duration);
  finger('responderRelease', 300 + distance, duration);
  act(() => jest.advanceTimersByTime(1000));
}

test('a swipe far enough uncovers the buttons, of which a refused one can be pressed too', () => {
  expect(screen.queryByRole('button')).toBeNull();
  swipe(-90);
  expect(onWillOpen).toHaveBeenCalledTimes(1);
  fireEvent.press(screen.getByRole('button', { name: '删除' }));
  expect(onAction).toHaveBeenCalledWith(refused);
  act(() => jest.advanceTimersByTime(1000));
  expect(screen.queryByRole('button')).toBeNull();
});

test('a flick opens it sooner', () => {
  swipe(-30, 30);
  expect(onWillOpen).toHaveBeenCalledTimes(1);
});

test('a short one, or one to the other side, leaves the row closed', () => {
  swipe(-50);
  swipe(90);
  expect(onWillOpen).not.toHaveBeenCalled();
  expect(screen.queryByRole('button')).toBeNull();
});

test('the list can’t scroll while a row is moved', () => {
  expect(finger('responderGrant', 300, 0)).toBe(true);
});

test('an open row moves up to the buttons that are left', () => {
  swipe(-300);
  screen.rerender(row([archive]));
  expect(screen.getByTestId('row-cover')).toHaveStyle({ transform: [{ translateX: -SWIPE_ACTION_WIDTH }] });
});
