// Runs in the page before the app does, and notes what the app draws and which of its modules it runs.
const noted = {
  drawnRows: [],
  drawnMessages: [],
  drawnCards: [],
  drawnBlocks: 0,
  updates: 0,
  firstRowAt: 0,
  modules: 0,
  modulesRun: 0,
  modulesRunByFirstRow: 0,
};
window.noted = noted;

const PERFORMED_WORK = 1;

function visit(fiber) {
  const { conversation, time, message, divider, token, card, place } = fiber.memoizedProps ?? {};
  // A fiber without an alternate is a new row, which the list adds by itself while one scrolls or waits.
  if (conversation && time && fiber.alternate && fiber.flags & PERFORMED_WORK) noted.drawnRows.push(conversation.id);
  if (message && divider !== undefined && fiber.flags & PERFORMED_WORK) noted.drawnMessages.push(message.id);
  if (card && place && fiber.flags & PERFORMED_WORK) noted.drawnCards.push(card.objectId);
  if (token && fiber.flags & PERFORMED_WORK) noted.drawnBlocks += 1;
  // The same child as before: nothing below was drawn.
  if (fiber.alternate?.child === fiber.child) return;
  for (let child = fiber.child; child; child = child.sibling) visit(child);
}

/** What React does between two frames reaches the screen together. */
let isCounted = false;
function countUpdate() {
  if (isCounted) return;
  isCounted = true;
  noted.updates += 1;
  // Rows are measured at the end of a frame, and what follows from that is painted with it.
  requestAnimationFrame(() =>
    setTimeout(() => {
      isCounted = false;
    }),
  );
}

// React reports every commit to this hook, as it does to its own tools.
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

// The bundle hands every module to `__d`, a function that it brings itself, and runs it when it is first needed.
let define;
const countAndDefine = (run, ...rest) => {
  noted.modules += 1;
  const countAndRun = (...args) => {
    noted.modulesRun += 1;
    return run(...args);
  };
  define(countAndRun, ...rest);
};
Object.defineProperty(window, '__d', {
  get: () => define && countAndDefine,
  set: (real) => {
    define = real;
  },
});

requestAnimationFrame(function look() {
  // A row's label joins what it says with commas.
  if (!document.querySelector('[role="button"][aria-label*=", "]')) return requestAnimationFrame(look);
  noted.firstRowAt = performance.now();
  noted.modulesRunByFirstRow = noted.modulesRun;
});
