import { IsRestoringProvider, QueryClientProvider } from '@tanstack/react-query';
import { type ReactNode, useEffect, useState } from 'react';
import { queryClient, restoreQueryCache, saveQueryCacheOnChange } from './query-client';

/** Holds back the queries below it until the stored cache is back. */
export function QueryProvider({ children }: { children: ReactNode }) {
  const [restoring, setRestoring] = useState(true);

  useEffect(() => void restoreQueryCache().then(() => setRestoring(false)), []);
  useEffect(() => (restoring ? undefined : saveQueryCacheOnChange()), [restoring]);

  return (
    <QueryClientProvider client={queryClient}>
      <IsRestoringProvider value={restoring}>{children}</IsRestoringProvider>
    </QueryClientProvider>
  );
}
