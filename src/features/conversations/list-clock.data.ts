import { useSyncExternalStore } from 'react';
import { formatListTime } from '@/i18n/date-texts';
import { onAppActivity } from '@/platform/app-state';

const TICK_MS = 30_000;

const listeners = new Set<() => void>();
let now = Date.now();
let stop: (() => void) | null = null;

function tick() {
  now = Date.now();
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

/** One clock for all rows, which runs while anybody listens. */
export function subscribeClock(listener: () => void): () => void {
  listeners.add(listener);
  stop ??= start();
  return () => {
    listeners.delete(listener);
    if (listeners.size) return;
    stop?.();
    stop = null;
  };
}

/** The time text of a row. The row draws again only when the text changes, not at every tick. */
export const useListTime = (moment: string | null): string =>
  useSyncExternalStore(subscribeClock, () => formatListTime(moment, new Date(stop ? now : Date.now())));
