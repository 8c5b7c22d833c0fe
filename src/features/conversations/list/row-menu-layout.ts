import type { RowAction } from './list-rules';

/** Where a row stands in the window. */
export type RowFrame = { y: number; height: number };
type Window = { height: number; insets: { top: number; bottom: number } };

export const MENU_ITEM_HEIGHT = 52;
export const MENU_GAP = 8;
export const ROW_HEIGHT = 72;

const REASON_HEIGHT = 18;
const BOTTOM_MARGIN = 16;

/** The copy of the row covers the row itself, unless the menu below it would leave the window. */
export function menuTop(
  { y, height }: RowFrame,
  actions: readonly RowAction[],
  { height: room, insets }: Window,
  /** How high the actions have turned out to be: large letters may take more lines than these are made for. */
  measured = 0,
): number {
  const reasons = actions.filter(({ disabledReason }) => disabledReason).length;
  const menuHeight = Math.max(measured, actions.length * MENU_ITEM_HEIGHT + reasons * REASON_HEIGHT);
  const lowest = room - insets.bottom - BOTTOM_MARGIN - ((height || ROW_HEIGHT) + MENU_GAP + menuHeight);
  return Math.max(insets.top + MENU_GAP, Math.min(y, lowest));
}
