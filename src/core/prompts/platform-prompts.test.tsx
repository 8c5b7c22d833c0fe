import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { showAlert } from '@/platform/alert';
import { SheetModal } from '@/ui';
import { PlatformPrompts } from './platform-prompts';
import { askRationale, type Rationale } from './prompts';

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
