import { render, screen } from '@testing-library/react-native';
import { StyleSheet, Text } from 'react-native';
import { SheetBody } from './form-sheet';

const mockKeyboard = { height: { get: () => -300 } };
jest.mock('react-native-keyboard-controller', () => ({ useReanimatedKeyboardAnimation: () => mockKeyboard }));
jest.mock('react-native-safe-area-context', () => ({ useSafeAreaInsets: () => ({ bottom: 24 }) }));

test.each([
  ['its foot rises with the keyboard', true, 300],
  ['its end keeps clear of the bar that the keyboard covers', false, 276],
])('a sheet makes room for the keyboard: %s', (_, hasFoot, room) => {
  render(
    <SheetBody hasFoot={hasFoot}>
      <Text>进度说明</Text>
    </SheetBody>,
  );
  const body = screen.getByText('进度说明').parent?.parent;
  expect(StyleSheet.flatten(body?.props.style)).toMatchObject({ paddingBottom: room });
});
