import { useEffect, useState, useSyncExternalStore } from 'react';
import { onAppActivity } from '@/platform/app-state';
import { device } from '@/platform/device';

const TICK_MS = 30_000;
const DAY_MS = 86_400_000;

const listeners = new Set<() => void>();
let now = Date.now();
let zone = device.timeZone();
let stop: (() => void) | null = null;

/** The phone's engine would go on with the offsets from UTC that it remembers, which many dates far apart push out. */
function forgetOffsets() {
  for (let count = 0; count < 40; count++) new Date(count * 200 * DAY_MS).getTimezoneOffset();
}

/** Nothing tells the app that its phone is in another time zone. */
function lookForZone() {
  const current = device.timeZone();
  if (current === zone) return;
  forgetOffsets();
  zone = current;
}

function tick() {
  now = Date.now();
  lookForZone();
  for (const listener of [...listeners]) listener();
}

function start(): () => void {
  now = Date.now();
  const timer = setInterval(tick, TICK_MS);
  const stopActivity = onAppActivity((activity) => {
    if (activity === 'active') tick();
  });
  return () => {
    clearInterval(timer);
    stopActivity();
  };
}

/** One clock for everybody, which runs while anybody listens. */
function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  stop ??= start();
  return () => {
    listeners.delete(listener);
    if (listeners.size) return;
    stop?.();
    stop = null;
  };
}

/**
 * What follows from the time, as a text or another value that compares by itself. The caller draws again only when that
 * changes, not at every tick; what a component reads from the clock by itself would stay as it was first drawn.
 */
export const useClock = <Value>(read: (now: Date) => Value): Value =>
  useSyncExternalStore(subscribe, () => read(new Date(stop ? now : Date.now())));

export const getTimeZone = (): string | null => zone;

/** For whoever keeps what it has made of times: the times on screen change by themselves (see `memo-cache.ts`). */
export const useTimeZone = (): string | null => useSyncExternalStore(subscribe, getTimeZone);

/** The time in milliseconds, for what counts on screen. It stands still while nothing is to be counted. */
export function useNow(enabled = true, intervalMs = 1000): number {
  const [time, setTime] = useState(Date.now);
  useEffect(() => {
    if (!enabled) return;
    const tick = () => setTime(Date.now());
    tick();
    const timer = setInterval(tick, intervalMs);
    return () => clearInterval(timer);
  }, [enabled, intervalMs]);
  return time;
}
