const RIGHT_BUTTON = 2;

/**
 * Spread on what is held to open a menu, it lets a keyboard open that, too: with its menu key, with Shift+F10, or with a
 * screen reader. The mouse keeps the browser's own menu, which copies words and links.
 */
export const opensByMenuKey = (open: () => void) => ({
  onContextMenu: (event: MouseEvent) => {
    // A finger that is held has opened it already.
    if (event.defaultPrevented || event.button === RIGHT_BUTTON) return;
    event.preventDefault();
    open();
  },
});
