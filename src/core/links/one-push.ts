import { router, usePathname } from 'expo-router';
import { useEffect } from 'react';

/** How long a second tap may take: the screen has slid in by then, and the finger has left the row below it. */
const DOUBLE_TAP_MS = 500;

/**
 * Lets two fast taps open a screen once. While it slides in, the second one still meets the row that opened it. An
 * address counts again as soon as the person has gone on from there.
 */
export function useOnePush(): void {
  const pathname = usePathname();
  useEffect(watchPushes, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the effect is about the change itself
  useEffect(noteChange, [pathname]);
}

/** What was opened just now: one tap may open several screens, one above the other. */
const opened = new Set<string>();
let isThere = false;
let timer: ReturnType<typeof setTimeout> | undefined;

function forget(): void {
  clearTimeout(timer);
  opened.clear();
}

function forgetSoon(): void {
  clearTimeout(timer);
  timer = setTimeout(forget, DOUBLE_TAP_MS);
}

function noteChange(): void {
  if (isThere) forget();
  else forgetSoon();
  isThere = true;
}

function watchPushes(): () => void {
  const { push } = router;
  router.push = (place, options) => {
    const href = JSON.stringify(place);
    if (opened.has(href)) return;
    // Whoever opens something else from there has gone on, too.
    if (isThere) opened.clear();
    opened.add(href);
    isThere = false;
    forgetSoon();
    push(place, options);
  };
  return () => {
    router.push = push;
  };
}
