import { fireEvent, render, screen } from '@testing-library/react-native';
import { Linking } from 'react-native';
import { PlatformWebView } from './web-view';

const mockAnswer = jest.fn();
jest.mock('react-native-webview/lib/NativeRNCWebViewModule', () => ({
  __esModule: true,
  default: { shouldStartLoadWithLockIdentifier: (opens: boolean) => mockAnswer(opens) },
}));

test.each([
  ['https://hr.example/b', true],
  ['https://elsewhere.example', false],
  ['velmora://chat/1', false],
])('a page asks before it goes to %s', (url, opens) => {
  const canOpenURL = jest.spyOn(Linking, 'canOpenURL').mockResolvedValue(false);
  const mayOpen = jest.fn((to: string) => to === 'https://hr.example/b');
  render(<PlatformWebView label="人事" page={{ uri: 'https://hr.example/a' }} mayOpen={mayOpen} />);
  fireEvent(screen.getByLabelText('人事'), 'shouldStartLoadWithRequest', { nativeEvent: { url, lockIdentifier: 1 } });
  expect(mayOpen.mock.calls).toEqual([[url]]);
  expect(mockAnswer).toHaveBeenLastCalledWith(opens);
  expect(canOpenURL).not.toHaveBeenCalled();
});
