import { forgetTap, isSecondTap } from './second-tap';

const here = { pageX: 200, pageY: 600 };
const nothing = () => {};

beforeEach(() => {
  jest.useFakeTimers();
  forgetTap();
  isSecondTap('confirm', here);
});

test.each([
  ['another button that has just come under the finger', 'withdraw', { pageX: 208, pageY: 595 }, nothing, true],
  ['the same one, which has failed', 'confirm', here, nothing, false],
  ['the one beside it', 'edit', { pageX: 260, pageY: 600 }, nothing, false],
  ['what there was time to read', 'withdraw', here, () => jest.advanceTimersByTime(1500), false],
  ['what came by scrolling', 'withdraw', here, forgetTap, false],
  ['what a screen reader presses', 'withdraw', undefined, nothing, false],
])('a tap on %s', (_, button, place, between, expected) => {
  between();
  expect(isSecondTap(button, place)).toBe(expected);
});

test('a third tap is meant as little as the second', () => {
  for (let tap = 2; tap <= 3; tap++) {
    jest.advanceTimersByTime(700);
    expect(isSecondTap('withdraw', here)).toBe(true);
  }
});
