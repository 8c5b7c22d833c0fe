/**
 * What the system does to an app, done by a test: `window.velmoraTest.send('activity', 'background')`.
 * Each browser variant in this folder listens for the signals it stands in for; no phone has any.
 */
export type TestSignals = {
  activity: 'active' | 'background';
  /** A system link or a notification's address, as the system would hand it to the app. */
  link: string;
  notificationPermission: 'granted' | 'denied' | 'undetermined';
  notificationTap: { id: string; date: number; title: string; body: string; sources: unknown[] };
};

type Listener = (value: never) => void;
const listeners = new Map<string, Set<Listener>>();

export function onTestSignal<K extends keyof TestSignals>(name: K, listener: (value: TestSignals[K]) => void): void {
  const known = listeners.get(name) ?? new Set();
  listeners.set(name, known.add(listener as Listener));
}

if (typeof window !== 'undefined') {
  const send = (name: string, value: unknown) => {
    for (const listener of listeners.get(name) ?? []) listener(value as never);
  };
  Object.assign(window, { velmoraTest: { send } });
}
