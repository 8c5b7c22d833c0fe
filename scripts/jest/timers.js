// Once the tests of a file are over, the timers that it leaves end with it: time limits of requests, toasts, second tries,
// the day after which the query cache drops what nobody looks at. They would keep a finished run waiting, and what they
// call would fail in the tests of the next file.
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
  for (const timer of pending) stop(timer);
});
