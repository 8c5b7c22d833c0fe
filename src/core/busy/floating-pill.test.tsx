import { act, render, screen } from '@testing-library/react-native';
import { FloatingPill } from './floating-pill';

const pill = (detail: string, live: boolean) => (
  <FloatingPill {...{ detail, live }} title="陈志远" accessibilityLabel="回到通话" onPress={() => {}} actions={[]} />
);
const isSpeaking = () => screen.UNSAFE_root.findAllByProps({ 'aria-live': 'polite' }).length > 0;

test('the pill says that a call stands, and then keeps quiet while its clock runs', () => {
  jest.useFakeTimers();
  render(pill('连接中…', false));
  const heard = [];
  for (const [detail, live] of [
    ['00:00', true],
    ['00:01', true],
    ['00:02', true],
    ['连接中…', false],
  ] as const) {
    screen.rerender(pill(detail, live));
    if (isSpeaking()) heard.push(detail);
    act(() => void jest.advanceTimersByTime(1000));
  }
  expect(heard).toEqual(['00:00', '连接中…']);
  jest.useRealTimers();
});
