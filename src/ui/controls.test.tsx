import { fireEvent, render, screen } from '@testing-library/react-native';
import { View } from 'react-native';
import { Button } from './button';
import { ChipToggle, ChoiceField, ChoiceList, Collapsible, ProgressBar, Segmented, SwitchRow, TabsBar } from './form';
import { OptionSheet } from './option-sheet';
import { Text } from './text';

const report = jest.fn();
beforeEach(() => report.mockClear());

const options = [
  { value: 'a', label: '甲' },
  { value: 'b', label: '乙' },
];

test.each([
  ['Segmented', <Segmented key="s" options={options} value="a" onChange={report} />],
  ['TabsBar', <TabsBar key="t" options={options} value="a" onChange={report} />],
  ['ChoiceList', <ChoiceList key="c" options={options} value="a" onChange={report} />],
])('%s reports a choice, also the current one, and leaves the change to its owner', (_, widget) => {
  render(widget);
  const before = JSON.stringify(screen.toJSON());
  fireEvent.press(screen.getByText('乙'));
  fireEvent.press(screen.getByText('甲'));
  expect(report.mock.calls).toEqual([['b'], ['a']]);
  expect(JSON.stringify(screen.toJSON())).toBe(before);
});

test('a switch and a chip report without changing', () => {
  render(
    <View>
      <SwitchRow label="通知" value={false} onChange={report} />
      <ChipToggle label="周一" active={false} onPress={() => report('chip')} />
    </View>,
  );
  fireEvent.press(screen.getByText('通知', { includeHiddenElements: true }));
  expect(report).not.toHaveBeenCalled();
  fireEvent(screen.getByLabelText('通知'), 'valueChange', true);
  fireEvent.press(screen.getByRole('checkbox'));
  expect(report.mock.calls).toEqual([[true], ['chip']]);
  expect(screen.getByRole('checkbox')).not.toBeChecked();
});

test('blocked controls ignore presses', () => {
  render(
    <View>
      <Button label="保存" loading onPress={report} />
      <Button label="删除" disabled onPress={report} />
      <ChoiceField label="负责人" options={options} value="a" onChange={report} disabled />
    </View>,
  );
  for (const name of ['保存', '删除', '负责人']) fireEvent.press(screen.getByRole('button', { name }));
  expect(report).not.toHaveBeenCalled();
  expect(screen.getByRole('button', { name: '保存' })).toBeBusy();
});

test('a closed section does not hold its contents', () => {
  render(
    <Collapsible title="描述">
      <Text>内容</Text>
    </Collapsible>,
  );
  expect(screen.queryByText('内容')).toBeNull();
  fireEvent.press(screen.getByRole('button', { expanded: false }));
  expect(screen.getByText('内容')).toBeTruthy();
});

test('a section opens when it gets a text, unless somebody folded it', () => {
  const section = (text: string) => (
    <Collapsible title="描述" empty="无">
      {text}
    </Collapsible>
  );
  const { rerender } = render(section(''));
  expect(screen.queryByText('无')).toBeNull();
  rerender(section('三页'));
  expect(screen.getByText('三页')).toBeTruthy();
  fireEvent.press(screen.getByRole('button', { name: '描述' }));
  rerender(section('四页'));
  expect(screen.queryByText('四页')).toBeNull();
});

test('an option sheet reports the choice before it asks to be closed', () => {
  render(
    <OptionSheet
      visible
      value="a"
      options={[{ value: 'a', label: '甲' }]}
      onSelect={report}
      onClose={() => report('close')}
    />,
  );
  fireEvent.press(screen.getByRole('button', { name: '甲', selected: true }));
  expect(report.mock.calls).toEqual([['a'], ['close']]);
});

test('Android reads out a text that appears', () => {
  render(<Text aria-live="assertive">登录失败</Text>);
  expect(screen.getByText('登录失败')).toHaveProp('accessibilityLiveRegion', 'assertive');
});

test('a share of a third is told to the system as a whole number', () => {
  render(<ProgressBar percent={100 / 3} />);
  expect(screen.root).toHaveAccessibilityValue({ min: 0, max: 100, now: 33 });
});
