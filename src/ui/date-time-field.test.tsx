import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { t } from '@/i18n/locale';
import { DateTimeField } from './date-time-field';

const open = jest.mocked(DateTimePickerAndroid.open);
const onChange = jest.fn();
beforeEach(() => jest.clearAllMocks());

const start = new Date(2030, 0, 31, 14, 37, 20);
const february = new Date(2030, 1, 10);
const evening = new Date(2030, 1, 10, 18, 5);

/** Answers the system's dialogs one after the other, and returns their kinds. */
function answer(...picks: (Date | null)[]) {
  for (const picked of picks) {
    const dialog = open.mock.lastCall![0];
    act(() =>
      picked ? dialog.onValueChange!({ nativeEvent: { timestamp: 0, utcOffset: 0 } }, picked) : dialog.onDismiss!(),
    );
  }
  return open.mock.calls.map(([dialog]) => dialog.mode);
}

const DAY = /1月31日/;
const TIME = '开始时间, 14:37';
const EMPTY = '开始时间';

test.each([
  ['a day that has no time', 'date', start, DAY, [february], ['date'], new Date(2030, 1, 10, 14, 37, 20)],
  ['the day alone', 'datetime', start, DAY, [february], ['date'], new Date(2030, 1, 10, 14, 37, 20)],
  ['the time alone', 'datetime', start, TIME, [evening], ['time'], new Date(2030, 0, 31, 18, 5)],
  ['neither', 'datetime', start, TIME, [null], ['time'], null],
  ['both for the first time', 'datetime', null, EMPTY, [february, evening], ['date', 'time'], evening],
  ['the time cancelled', 'datetime', null, EMPTY, [february, null], ['date', 'time'], null],
] as const)('%s changes', (_, mode, value, chip, picks, kinds, changed) => {
  render(<DateTimeField label="开始时间" mode={mode} value={value} initial={start} onChange={onChange} />);
  fireEvent.press(screen.getByRole('button', { name: chip }));
  expect(answer(...picks)).toEqual(kinds);
  expect(onChange.mock.calls).toEqual(changed ? [[changed]] : []);

  fireEvent.press(screen.getByRole('button', { name: chip }));
  expect(open.mock.lastCall![0]).toMatchObject({ mode: kinds[0], value: start });
});

test('only a set value can be cleared, and only by its owner', () => {
  const onClear = jest.fn();
  const field = (value: Date | null) => (
    <DateTimeField label="开始时间" placeholder="请选择" value={value} onChange={onChange} onClear={onClear} />
  );
  const view = render(field(null));
  expect(screen.getByText('请选择')).toBeTruthy();
  expect(screen.queryByLabelText(t('清空'))).toBeNull();

  view.rerender(field(start));
  fireEvent.press(screen.getByLabelText(t('清空')));
  expect(onClear).toHaveBeenCalledTimes(1);
  expect(screen.queryByText('请选择')).toBeNull();
});
