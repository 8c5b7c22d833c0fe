import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { t } from '@/i18n/locale';
import { DateTimeField } from './date-time-field';

const open = jest.mocked(DateTimePickerAndroid.open);
const onChange = jest.fn();
beforeEach(() => jest.clearAllMocks());

const start = new Date(2030, 0, 31, 14, 37, 20);
const february = new Date(2030, 1, 10);
const evening = new Date(2030, 1, 10, 18, 5, 40);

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

test.each([
  ['a day keeps the time of day', 'date', [february], ['date'], new Date(2030, 1, 10, 14, 37, 20)],
  ['a day and a time', 'datetime', [february, evening], ['date', 'time'], new Date(2030, 1, 10, 18, 5)],
  ['the day cancelled', 'datetime', [null], ['date'], null],
  ['the time cancelled', 'datetime', [february, null], ['date', 'time'], null],
] as const)('%s', (_, mode, picks, kinds, changed) => {
  render(<DateTimeField label="开始时间" mode={mode} value={start} onChange={onChange} />);
  fireEvent.press(screen.getByRole('button'));
  expect(answer(...picks)).toEqual(kinds);
  expect(onChange.mock.calls).toEqual(changed ? [[changed]] : []);

  fireEvent.press(screen.getByRole('button'));
  expect(open.mock.lastCall![0]).toMatchObject({ mode: 'date', value: start });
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
