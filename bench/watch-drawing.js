// Runs in the page before the app does. React reports every commit to this hook, as it does to its own tools.
const PERFORMED_WORK = 1;

window.drawnRows = [];
window.drawnBlocks = 0;
window.firstRowAt = 0;

function visit(fiber) {
  const { conversation, facts, token } = fiber.memoizedProps ?? {};
  // A fiber without an alternate is a new row, which the list adds by itself while one scrolls or waits.
  if (facts && fiber.alternate && fiber.flags & PERFORMED_WORK) window.drawnRows.push(conversation.id);
  if (token && fiber.flags & PERFORMED_WORK) window.drawnBlocks += 1;
  // The same child as before: nothing below was drawn.
  if (fiber.alternate?.child === fiber.child) return;
  for (let child = fiber.child; child; child = child.sibling) visit(child);
}

window.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
  supportsFiber: true,
  inject: () => 1,
  checkDCE: () => {},
  onCommitFiberUnmount: () => {},
  onCommitFiberRoot: (_, root) => visit(root.current),
};

requestAnimationFrame(function look() {
  // A row's label joins what it says with commas.
  if (document.querySelector('[role="button"][aria-label*=", "]')) window.firstRowAt = performance.now();
  else requestAnimationFrame(look);
});
