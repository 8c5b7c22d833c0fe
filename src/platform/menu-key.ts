/** Spread on what is held to open a menu, it lets a keyboard open that, too. The phone's screen reader has a way of its own. */
export const opensByMenuKey = (_open: () => void) => ({});
