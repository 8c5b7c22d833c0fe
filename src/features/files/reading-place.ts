/**
 * For the list of a long text: whoever turns the phone goes on reading at the same place. A browser sees to that by
 * itself.
 */
export const KEEPS_PLACE = { maintainVisibleContentPosition: { minIndexForVisible: 0 } };
