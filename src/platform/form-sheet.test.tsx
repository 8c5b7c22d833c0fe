import { act, render, screen, waitFor } from '@testing-library/react-native';
import { Text } from 'react-native';
import { getAnimatedStyle, makeMutable } from 'react-native-reanimated';
import { SheetBody } from './form-sheet';

const mockKeyboard = { height: makeMutable(0) };
const mockSheet = { y: 0, height: 800 };
const mockHeard = new Map<string, (event: object) => void>();
function mockHear(name: string, listener: () => void) {
  mockHeard.set(name, listener);
  return Object.assign(() => {}, { remove: () => {} });
}
jest.mock('react-native-keyboard-controller', () => ({
  useReanimatedKeyboardAnimation: () => mockKeyboard,
  KeyboardEvents: { addListener: mockHear },
  KeyboardControllerNative: { viewPositionInWindow: async () => mockSheet },
}));
jest.mock('react-native-safe-area-context', () => ({
  useSafeAreaFrame: () => ({ height: 800 }),
  useSafeAreaInsets: () => ({ bottom: 24 }),
}));
jest.mock('expo-router', () => ({ useNavigation: () => ({ addListener: mockHear }) }));

// The test's renderer knows no native views.
beforeEach(() => jest.spyOn(jest.requireActual('react-native'), 'findNodeHandle', 'get').mockReturnValue(() => 1));

test('a sheet shows all that it holds while it rests, above the keyboard', async () => {
  render(
    <SheetBody>
      <Text>进度说明</Text>
    </SheetBody>,
  );
  const room = () => getAnimatedStyle(screen.getByText('进度说明').parent!.parent as never).paddingBottom;
  const hear = (name: string, data?: object) => act(async () => mockHeard.get(name)?.({ data }));
  mockSheet.y = 200;
  await hear('transitionEnd', { closing: false });
  await waitFor(() => expect(room()).toBe(200));
  mockKeyboard.height.set(-300);
  await waitFor(() => expect(room()).toBe(200 + 300 - 24));
  mockSheet.y = 0;
  await hear('sheetDetentChange', { stable: true });
  await waitFor(() => expect(room()).toBe(300 - 24));
});
