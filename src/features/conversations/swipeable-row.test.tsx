import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { State } from 'react-native-gesture-handler';
import { fireGestureHandler, getByGestureTestId } from 'react-native-gesture-handler/jest-utils';
import type { RowAction } from './list-rules';
import { SwipeableRow } from './swipeable-row';

const archive: RowAction = { key: 'archive', label: '归档' };
const refused: RowAction = { key: 'delete', label: '删除', disabledReason: '群主需先解散群聊' };
const onAction = jest.fn();
const onWillOpen = jest.fn();

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  render(
    <SwipeableRow actions={[archive, refused]} onAction={onAction} onWillOpen={onWillOpen}>
      {() => <Text>陈志远</Text>}
    </SwipeableRow>,
  );
});
afterEach(() => jest.useRealTimers());

function swipe(translationX: number) {
  fireGestureHandler(getByGestureTestId('row'), [
    { state: State.BEGAN, translationX: 0 },
    { state: State.ACTIVE, translationX },
    { state: State.END, translationX, velocityX: 0 },
  ]);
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

test('a short one, or one to the other side, leaves the row closed', () => {
  swipe(-50);
  swipe(90);
  expect(onWillOpen).not.toHaveBeenCalled();
  expect(screen.queryByRole('button')).toBeNull();
});
