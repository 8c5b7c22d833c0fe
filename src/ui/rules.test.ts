import { initialOf } from './avatar';
import { bottomGap } from './bottom-gap';
import { lengthState } from './length-limit';
import { shownOn } from './spoken';

test.each([
  [undefined, '?'],
  ['  ', '?'],
  [' ops ', 'O'],
  ['甲乙丙', '丙'],
  ['Ops 甲', '甲'],
  ['😀 team', '😀'],
])('the initial of %j is %s', (name, initial) => {
  expect(initialOf(name)).toBe(initial);
});

test.each([
  [0, 'android', undefined, 16],
  [10, 'android', undefined, 18],
  [34, 'android', undefined, 42],
  [10, 'android', 24, 24],
  [34, 'ios', undefined, 34],
  [0, 'ios', undefined, 16],
])('an inset of %i on %s with at least %s leaves %i', (inset, platform, min, gap) => {
  expect(bottomGap(inset, platform, min)).toBe(gap);
});

test.each([
  ['字'.repeat(53), undefined],
  [`  ${'字'.repeat(54)}  `, 'hint'],
  ['字'.repeat(60) + ' '.repeat(20), 'hint'],
  ['字'.repeat(61), 'error'],
  [' '.repeat(99), undefined],
])('of 60 characters %# uses as many as are sent', (text, said) => {
  expect(Object.keys(lengthState(text, 60))[0]).toBe(said);
});

test.each([
  [1, 'OK', 'OK'],
  [1, '字'.repeat(30), `${'字'.repeat(24)}…`],
  [1, `${'字'.repeat(23)}a😀`, `${'字'.repeat(23)}a…`],
  [2, 'ab '.repeat(2000), `${'ab '.repeat(32)}…`],
])('on %i lines %# says no more than others read there', (lines, text, said) => {
  expect(shownOn(lines, text)).toBe(said);
});
