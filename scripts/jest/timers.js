// The query cache drops what nobody looks at after a day. Such a timer must not keep a finished test run waiting.
const { setTimeout: wait } = globalThis;
globalThis.setTimeout = (run, delay, ...values) => {
  const timer = wait(run, delay, ...values);
  if (delay > 60_000) timer.unref?.();
  return timer;
};
