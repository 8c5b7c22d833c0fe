import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { State } from 'react-native-gesture-handler';
import { fireGestureHandler, getByGestureTestId } from 'react-native-gesture-handler/jest-utils';
import { getAnimatedStyle } from 'react-native-reanimated';
import { windowOnScreen } from './open-windows';
import { OptionSheet } from './option-sheet';
import { Pressable } from './pressable';
import { SheetModal } from './sheet-modal';
import { toast } from './toast';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const onClose = jest.fn();
const onClosed = jest.fn();
const sheet = (visible: boolean) => (
  <SheetModal visible={visible} onClose={onClose} onClosed={onClosed} closeLabel="关闭">
    {null}
  </SheetModal>
);
const pass = (time: number) => act(() => jest.advanceTimersByTime(time));

function openSheet() {
  onClose.mockClear();
  const view = render(sheet(true));
  fireEvent(screen.getByTestId('sheet-modal'), 'show');
  pass(400);
  return view;
}

function panelShift(): number {
  const { transform } = getAnimatedStyle(screen.getByTestId('sheet-panel')) as { transform: [{ translateY: number }] };
  return transform[0].translateY;
}

/** One pull of the grab handle: distance in dp, speed in dp per second. */
function drag(translationY: number, velocityY: number) {
  fireGestureHandler(getByGestureTestId('sheet-grab'), [
    { state: State.BEGAN, translationY: 0, velocityY: 0 },
    { state: State.ACTIVE, translationY: translationY / 2, velocityY },
    { state: State.ACTIVE, translationY, velocityY },
    { state: State.END, translationY, velocityY },
  ]);
  pass(0);
}

test.each([
  ['the backdrop', () => fireEvent.press(screen.getByTestId('sheet-backdrop')), 1],
  ['the back key', () => fireEvent(screen.getByTestId('sheet-modal'), 'requestClose'), 1],
  ['a long pull', () => drag(100, 0), 1],
  ['a flick', () => drag(30, 1200), 1],
  ['a short pull', () => drag(90, 0), 0],
  ['a pull upwards', () => drag(-200, -2000), 0],
])('%s asks the owner to close and closes nothing itself', (_, gesture, asked) => {
  openSheet();
  gesture();
  pass(1000);
  expect(onClose).toHaveBeenCalledTimes(asked);
  expect(panelShift()).toBeCloseTo(0);
});

test('a sheet counts until it has slid away', () => {
  const view = openSheet();
  view.rerender(sheet(false));
  pass(100);
  expect(windowOnScreen()).toBe(true);
  expect(onClosed).not.toHaveBeenCalled();
  pass(300);
  expect(windowOnScreen()).toBe(false);
  expect(onClosed).toHaveBeenCalledTimes(1);
  expect(screen.queryByTestId('sheet-modal')).toBeNull();
});

test('two fast taps on what opens a sheet leave it open', () => {
  onClose.mockClear();
  const tap = (testID: string) =>
    fireEvent.press(screen.getByTestId(testID), { nativeEvent: { pageX: 200, pageY: 300 } });
  const page = (isOpen: boolean) => (
    <>
      <Pressable testID="opener" onPress={() => {}} />
      {sheet(isOpen)}
    </>
  );
  const view = render(page(false));
  tap('opener');
  view.rerender(page(true));
  tap('sheet-backdrop');
  expect(onClose).not.toHaveBeenCalled();
});

test('an open sheet tells what it would cover', () => {
  openSheet();
  act(() => toast('网络连接失败', 'error'));
  expect(screen.getByText('网络连接失败')).toBeTruthy();
});

test('a sheet that slides away takes no second press', () => {
  const press = jest.fn();
  const options = [{ value: 1, label: '删除' }];
  const list = (visible: boolean) => (
    <OptionSheet visible={visible} onClose={onClose} title="" options={options} onSelect={press} />
  );
  onClose.mockClear();
  const view = render(list(true));
  fireEvent(screen.getByTestId('sheet-modal'), 'show');
  fireEvent.press(screen.getByText('删除'));
  view.rerender(list(false));
  fireEvent.press(screen.getByText('删除'));
  fireEvent.press(screen.getByTestId('sheet-backdrop'));
  expect([press.mock.calls, onClose.mock.calls]).toEqual([[[1]], [[]]]);
});

test('a sheet opened again while it closes stays', () => {
  const view = openSheet();
  view.rerender(sheet(false));
  pass(100);
  view.rerender(sheet(true));
  pass(1000);
  expect(screen.getByTestId('sheet-modal')).toBeTruthy();
  expect(panelShift()).toBeCloseTo(0);
});

test('a hidden sheet is not there', () => {
  render(sheet(false));
  expect(windowOnScreen()).toBe(false);
  expect(screen.toJSON()).toBeNull();
});
