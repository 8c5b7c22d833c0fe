import type { RowAction } from './list-rules';
import { menuTop } from './row-menu-layout';

const actions = (count: number, disabledReason?: string): RowAction[] =>
  Array.from({ length: count }, () => ({ key: 'pin', label: '', disabledReason }));

test.each<[string, { y: number; height: number }, RowAction[], top: number]>([
  ['stays on a row with room below', { y: 300, height: 72 }, actions(4), 300],
  ['moves up before it would leave the window', { y: 700, height: 72 }, actions(4), 496],
  ['makes room for reasons', { y: 700, height: 72 }, actions(4, '群主需先解散群聊'), 496 - 4 * 18],
  ['keeps clear of the status bar', { y: 10, height: 72 }, actions(4), 32],
  ['knows the usual height', { y: 700, height: 0 }, actions(4), 496],
])('the menu %s', (_, frame, items, top) => {
  expect(menuTop(frame, items, { height: 800, insets: { top: 24, bottom: 0 } })).toBe(top);
});

test('the menu makes room for reasons that take more lines than usual', () => {
  const shown = { height: 800, insets: { top: 24, bottom: 0 } };
  expect(menuTop({ y: 700, height: 72 }, actions(4, '群主需先解散群聊'), shown, 300)).toBe(496 - 92);
});
