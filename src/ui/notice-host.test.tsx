import { act, render, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { createListeners } from '@/core/listeners';
import type { AppActivity } from '@/platform/app-state';
import { hideBanner, showBanner } from './banner';
import { NoticeHost } from './notice-host';
import { toast } from './toast';
import { color } from './tokens';

const mockActivity = createListeners<AppActivity>();
jest.mock('@/platform/app-state', () => {
  let current = 'active';
  return {
    getAppActivity: () => current,
    onAppActivity: (listener: (activity: AppActivity) => void) =>
      mockActivity.add((activity) => {
        current = activity;
        listener(activity);
      }),
  };
});

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  act(() => toast(''));
  jest.useRealTimers();
});

const show = (...args: Parameters<typeof toast>) => act(() => toast(...args));
const pass = (time: number) => act(() => jest.advanceTimersByTime(time));
const go = (activity: AppActivity) => act(() => mockActivity.call(activity));
const isShown = () => screen.queryByTestId('toast') !== null;
const fill = () => StyleSheet.flatten(screen.getByTestId('toast').props.style).backgroundColor;

test('a new text replaces the old one and has its full time', () => {
  render(<NoticeHost />);
  show('一');
  pass(1000);
  show('二');
  expect(screen.queryByText('一')).toBeNull();
  pass(3100);
  expect(screen.getByText('二')).toBeTruthy();
  pass(100);
  expect(isShown()).toBe(false);
});

test('the same text again changes its tone, not its time', () => {
  render(<NoticeHost />);
  show('一');
  pass(2000);
  show('一', 'error');
  expect(fill()).toBe(color.danger);
  pass(1200);
  expect(isShown()).toBe(false);
});

test('a toast raised before there is a host waits for it, and an empty one hides it', () => {
  show('一');
  pass(5000);
  render(<NoticeHost />);
  pass(3100);
  expect(screen.getByText('一')).toBeTruthy();
  show('');
  expect(isShown()).toBe(false);
});

const Layers = ({ isSheetOpen }: { isSheetOpen: boolean }) => (
  <>
    {isSheetOpen && <NoticeHost layer="sheet" />}
    <NoticeHost layer="root" />
  </>
);

test('a sheet tells once what it covers, failures for longer', () => {
  render(<Layers isSheetOpen />);
  show('保存失败', 'error');
  pass(4900);
  expect(screen.getAllByText('保存失败')).toHaveLength(1);
  show('已更新', 'success');
  pass(3100);
  expect(screen.getByText('已更新')).toBeTruthy();
  pass(100);
  expect(isShown()).toBe(false);
});

test('what was told as the sheet closed is still to be read, and comes only once', () => {
  const { rerender } = render(<Layers isSheetOpen />);
  show('已删除', 'success');
  pass(300);
  rerender(<Layers isSheetOpen={false} />);
  pass(2800);
  expect(screen.getByText('已删除')).toBeTruthy();
  pass(100);
  expect(isShown()).toBe(false);
});

test('what nobody could read behind another app waits for them, what went well before that does not', () => {
  const reads = (words: string) => {
    pass(3100);
    expect(screen.getByText(words)).toBeTruthy();
    pass(100);
  };
  render(<NoticeHost />);
  show('已复制');
  go('background');
  go('active');
  expect(isShown()).toBe(false);
  show('一', 'error');
  pass(3000);
  go('background');
  show('零');
  pass(60_000);
  expect(isShown()).toBe(false);
  go('active');
  reads('一');
  reads('零');
  go('background');
  for (const words of ['二', '三', '四', '五', '二']) show(words);
  pass(60_000);
  go('active');
  reads('二');
  reads('三');
  // Something is done before all of it has been read.
  show('已复制');
  for (const words of ['已复制', '五']) reads(words);
  expect(isShown()).toBe(false);
});

test.each([false, true])('a banner that came behind another app, its message read elsewhere: %s', (isReadLater) => {
  let isRead = false;
  render(<NoticeHost />);
  go('background');
  act(() => showBanner({ kind: 'message', title: '在吗', isOld: () => isRead }));
  isRead = isReadLater;
  go('active');
  expect(screen.queryByText('在吗') === null).toBe(isRead);
  act(hideBanner);
  pass(5000);
});
