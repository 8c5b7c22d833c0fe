import { IsRestoringProvider, QueryClientProvider } from '@tanstack/react-query';
import { type ReactNode, useEffect, useState } from 'react';
import { queryClient } from './query-client';
import { restoreCache, saveCacheOnChange } from './stored-cache';

/** Holds back the queries below it until the stored cache is back. */
export function QueryProvider({ children }: { children: ReactNode }) {
  const [restoring, setRestoring] = useState(true);

  useEffect(() => void restoreCache(queryClient).then(() => setRestoring(false)), []);
  useEffect(() => (restoring ? undefined : saveCacheOnChange(queryClient)), [restoring]);

  return (
    <QueryClientProvider client={queryClient}>
      <IsRestoringProvider value={restoring}>{children}</IsRestoringProvider>
    </QueryClientProvider>
  );
}
