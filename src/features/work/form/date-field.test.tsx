import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { openDateDialog } from '@/platform/date-dialog';
import type { DateDialog } from '@/platform/date-dialog-types';
import { DateField } from './date-field';

jest.mock('@/platform/date-dialog', () => ({ openDateDialog: jest.fn(() => () => {}) }));
const open = jest.mocked(openDateDialog);

const afternoon = new Date(2026, 5, 3, 15, 30);
const march = new Date(2026, 2, 1);
const noon = new Date(2026, 2, 1, 12, 5);

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 5, 3, 23, 20) });
  open.mockClear();
});
afterEach(() => jest.useRealTimers());

const dialog = (): DateDialog => open.mock.lastCall![0];

test.each([
  ['a day', 'date', afternoon, afternoon, [march], march],
  ['a day for the first time', 'date', null, new Date(2026, 5, 3), [march], march],
  ['the day of a moment', 'datetime', afternoon, afternoon, [march], new Date(2026, 2, 1, 15, 30)],
  ['a moment for the first time, late in the evening', 'datetime', null, new Date(2026, 5, 4), [march, noon], noon],
  ['no time after the day', 'datetime', null, new Date(2026, 5, 4), [march, null], undefined],
] as const)('%s is chosen', (_, mode, value, shown, picks, chosen) => {
  const onChange = jest.fn();
  render(<DateField label="开始时间" mode={mode} value={value} onChange={onChange} />);
  fireEvent.press(screen.getAllByRole('button')[0]!);
  expect(dialog()).toMatchObject({ value: shown });
  for (const picked of picks) act(() => dialog().onDone(picked));
  expect(onChange.mock.calls).toEqual(chosen ? [[chosen]] : []);
});
