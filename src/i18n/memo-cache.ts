import { createContext, useContext } from 'react';
import { c as useReactCache } from 'react/compiler-runtime';
import type { UiLocale } from './ui-locale';

declare module 'react/compiler-runtime' {
  function c(size: number): unknown[];
}

const EMPTY = Symbol.for('react.memo_cache_sentinel');

/** The language on screen. Whoever draws anything is told when it changes. */
export const LocaleContext = createContext<UiLocale | null>(null);

/**
 * Where the compiler keeps what a component made, in place of React's own (see metro.config.js). The compiler takes
 * `t('…')` for a constant and would keep it for as long as the component stands. Here another language empties the
 * cache and draws the component again, so that all screens stay open with everything typed in them.
 */
export function useMemoCache(size: number): unknown[] {
  'use no memo';
  const locale = useContext(LocaleContext);
  const cache = useReactCache(size + 1);
  if (cache[size] !== locale) {
    cache.fill(EMPTY);
    cache[size] = locale;
  }
  return cache;
}

export { useMemoCache as c };
