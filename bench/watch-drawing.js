// Runs in the page before the app does. React reports every commit to this hook, as it does to its own tools.
const PERFORMED_WORK = 1;

window.drawnRows = [];
window.drawnMessages = [];
window.drawnBlocks = 0;
window.updates = 0;
window.firstRowAt = 0;

function visit(fiber) {
  const { conversation, time, message, divider, token } = fiber.memoizedProps ?? {};
  // A fiber without an alternate is a new row, which the list adds by itself while one scrolls or waits.
  if (conversation && time && fiber.alternate && fiber.flags & PERFORMED_WORK) window.drawnRows.push(conversation.id);
  if (message && divider !== undefined && fiber.flags & PERFORMED_WORK) window.drawnMessages.push(message.id);
  if (token && fiber.flags & PERFORMED_WORK) window.drawnBlocks += 1;
  // The same child as before: nothing below was drawn.
  if (fiber.alternate?.child === fiber.child) return;
  for (let child = fiber.child; child; child = child.sibling) visit(child);
}

/** What React does between two frames reaches the screen together. */
let isCounted = false;
function countUpdate() {
  if (isCounted) return;
  isCounted = true;
  window.updates += 1;
  requestAnimationFrame(() => {
    isCounted = false;
  });
}

window.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
  supportsFiber: true,
  inject: () => 1,
  checkDCE: () => {},
  onCommitFiberUnmount: () => {},
  onCommitFiberRoot: (_, root) => {
    countUpdate();
    visit(root.current);
  },
};

requestAnimationFrame(function look() {
  // A row's label joins what it says with commas.
  if (document.querySelector('[role="button"][aria-label*=", "]')) window.firstRowAt = performance.now();
  else requestAnimationFrame(look);
});
