import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { SortedRow, SortsItself } from './seen';

const tapped = jest.fn();
const List = ({ names, wanted }: { names: string; wanted: string }) => (
  <SortsItself order={[...names]} wanted={wanted}>
    {[...names].map((name) => (
      <SortedRow key={name} id={name}>
        <Text onPress={() => tapped(name)}>{name}</Text>
      </SortedRow>
    ))}
  </SortsItself>
);

test.each([
  ['that has stayed', 'ABDC', 'open', 0, 'B'],
  ['that has just come there by itself', 'BACD', 'open', 0, ''],
  ['that there was time to see there', 'BACD', 'open', 300, 'B'],
  ['that its person has just asked for', 'BACD', 'all', 0, 'B'],
])('a list takes a tap on a row %s', async (_, names, wanted, after, expected) => {
  jest.useFakeTimers();
  tapped.mockClear();
  await render(<List names="ABCD" wanted="open" />);
  // What is drawn anew as it was waits to be seen, too.
  await act(() => jest.advanceTimersByTime(1000));
  await screen.rerender(<List names="ABCD" wanted="open" />);
  await act(() => jest.advanceTimersByTime(200));
  await screen.rerender(<List names={names} wanted={wanted} />);
  await act(() => jest.advanceTimersByTime(after || 150));
  await fireEvent.press(screen.getByText('B'));
  expect(tapped.mock.calls.flat().join('')).toBe(expected);
});
