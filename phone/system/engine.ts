import type { System, Task } from './system';
import { Timers } from './timers';

type Worker = (...given: unknown[]) => unknown;

const LEVELS = ['log', 'info', 'debug', 'trace', 'warn', 'error', 'group', 'groupEnd', 'time', 'timeEnd', 'assert'];
const FRAME_MS = 16;

/** The clock, the console and whatever else the app's engine brings. */
export function installEngine(system: System) {
  const timers = new Timers(system);
  const began = performance.now();
  const now = () => performance.now() - began;
  const soon = (task: Task) => void Promise.resolve().then(task).catch(system.fail);
  const say =
    (level: string) =>
    (...said: unknown[]) =>
      void (level === 'error' && system.fail(new Error(`console.error: ${said.map(String).join(' ')}`)));
  Object.assign(system.world, {
    console: Object.fromEntries(LEVELS.map((level) => [level, say(level)])),
    setTimeout: (task: Worker, ms: number, ...given: unknown[]) => timers.later(() => task(...given), ms),
    setInterval: (task: Worker, ms: number, ...given: unknown[]) => timers.every(() => task(...given), ms),
    clearTimeout: timers.forget,
    clearInterval: timers.forget,
    requestAnimationFrame: (task: Worker) => timers.later(() => task(now()), FRAME_MS),
    cancelAnimationFrame: timers.forget,
    queueMicrotask: soon,
    setImmediate: (task: Worker, ...given: unknown[]) => soon(() => task(...given)),
    clearImmediate: () => {},
    performance: { now, mark: () => {}, measure: () => {} },
    nativePerformanceNow: now,
    HermesInternal: {
      hasPromise: () => true,
      useEngineQueue: () => true,
      getRuntimeProperties: () => ({}),
      enablePromiseRejectionTracker: () => {},
    },
    RN$isRuntimeReady: () => true,
    RN$hasHandledFatalException: () => false,
    RN$notifyOfFatalException: () => {},
    RN$handleException: (error: unknown) => {
      system.fail(error);
      return true;
    },
  });
}
