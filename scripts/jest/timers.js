// Once the tests of a file are over, nobody waits for the timers that it leaves: time limits of requests, toasts, the day
// after which the query cache drops what nobody looks at. They must not keep a finished run waiting either.
const { setTimeout: start, clearTimeout: stop } = globalThis;
const pending = new Set();
globalThis.setTimeout = (run, delay, ...values) => {
  const timer = start(() => {
    pending.delete(timer);
    run(...values);
  }, delay);
  pending.add(timer);
  return timer;
};
globalThis.clearTimeout = (timer) => {
  pending.delete(timer);
  stop(timer);
};
afterAll(() => {
  for (const timer of pending) timer.unref();
});
