import { QueryClientProvider } from '@tanstack/react-query';
import { type ReactNode, useEffect } from 'react';
import { queryClient } from './query-client';
import { saveCacheOnChange } from './stored-cache';

/** Lets the screens below it read the cache, and keeps that for the next start. */
export function QueryProvider({ children }: { children: ReactNode }) {
  useEffect(() => saveCacheOnChange(queryClient), []);
  return <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>;
}
