import { act, render, screen } from '@testing-library/react-native';
import { Text, ToastHost, toast } from '@/ui';
import { NoticeHost } from './notice-host';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const show = (...args: Parameters<typeof toast>) => act(() => toast(...args));
const pass = (time: number) => act(() => jest.advanceTimersByTime(time));

const App = ({ isOpen }: { isOpen: boolean }) => (
  <>
    <ToastHost />
    {isOpen && (
      <NoticeHost>
        <Text>任务</Text>
      </NoticeHost>
    )}
  </>
);

test('a failure can be read for longer, and a new notice has its full time', () => {
  render(<App isOpen />);
  show('保存失败', 'error');
  pass(4900);
  expect(screen.getByText('保存失败')).toBeTruthy();
  show('已更新', 'success');
  pass(3100);
  expect(screen.queryByText('保存失败')).toBeNull();
  expect(screen.getByText('已更新')).toBeTruthy();
  pass(100);
  expect(screen.queryByText('已更新')).toBeNull();
});

test('what was told as the sheet closed is still to be read', () => {
  const { rerender } = render(<App isOpen />);
  show('已删除', 'success');
  rerender(<App isOpen={false} />);
  expect(screen.getByText('已删除')).toBeTruthy();
  pass(3200);
  expect(screen.queryByText('已删除')).toBeNull();
});
