import { initialOf } from './avatar';
import { bottomGap } from './bottom-gap';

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
