// Time limits of requests, and the day after which the query cache drops what nobody looks at: no test waits for
// timers as long as these, so that they must not keep a finished run waiting either.
const { setTimeout: wait } = globalThis;
globalThis.setTimeout = (run, delay, ...values) => {
  const timer = wait(run, delay, ...values);
  if (delay > 5000) timer.unref?.();
  return timer;
};
