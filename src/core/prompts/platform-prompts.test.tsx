import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { showAlert } from '@/platform/alert';
import { SheetModal, useToast } from '@/ui';
import { PlatformPrompts } from './platform-prompts';
import { askRationale, type Banner, type Rationale, showBanner } from './prompts';

jest.mock('@/platform/alert');
const alerts = jest.mocked(showAlert);

const why = (title: string): Rationale => ({
  icon: 'notifications',
  title,
  body: 'why',
  confirm: 'yes',
  dismiss: 'no',
});

beforeEach(() => {
  jest.useFakeTimers();
  alerts.mockClear();
});
afterEach(() => jest.useRealTimers());

test('a second explanation takes the place of the first, which counts as refused', async () => {
  render(<PlatformPrompts />);
  let first: Promise<boolean>;
  let second: Promise<boolean>;
  act(() => {
    first = askRationale(why('first'));
  });
  act(() => {
    second = askRationale(why('second'));
  });
  expect(await first!).toBe(false);
  expect(screen.queryByText('first')).toBeNull();
  fireEvent.press(screen.getByText('yes'));
  expect(await second!).toBe(true);
  expect(alerts).not.toHaveBeenCalled();
});

test.each([
  ['without a host', null],
  [
    'above another sheet',
    <>
      <PlatformPrompts />
      <SheetModal visible closeLabel="close" onClose={() => {}}>
        {null}
      </SheetModal>
    </>,
  ],
])('the system explains %s', async (_, tree) => {
  if (tree) render(tree);
  const answer = askRationale(why('title'));
  const [title, , , options] = alerts.mock.calls[0]!;
  expect(title).toBe('title');
  options?.onDismiss?.();
  expect(await answer).toBe(false);
});

describe('banners', () => {
  const show = (banner: Partial<Banner>) => act(() => showBanner({ kind: 'message', title: 'news', ...banner }));
  const isShown = () => screen.queryByText('news') !== null;

  test('each has its own full time', () => {
    render(<PlatformPrompts />);
    show({});
    act(() => jest.advanceTimersByTime(3000));
    show({});
    act(() => jest.advanceTimersByTime(3999));
    expect(isShown()).toBe(true);
    act(() => jest.advanceTimersByTime(1));
    expect(isShown()).toBe(false);
  });

  test.each([
    ['news, text', ['open']],
    ['join', ['join']],
    ['关闭', []],
  ])('a tap on "%s" closes it and does %j', (label, expected) => {
    render(<PlatformPrompts />);
    const done: string[] = [];
    const note = (what: string) => () => void done.push(what);
    show({ body: 'text', onPress: note('open'), action: { label: 'join', onPress: note('join') } });
    fireEvent.press(screen.getByLabelText(label));
    expect([isShown(), done]).toEqual([false, expected]);
  });

  test('without a host the news comes as a toast', () => {
    show({ body: 'text' });
    expect(useToast.getState().message).toBe('news\ntext');
  });
});
