import { ErrorBoundary, type ErrorBoundaryProps } from 'expo-router';
import { useEffect } from 'react';
import { clearQueryCache } from '@/core/query/query-client';
import { sessionKey } from '@/core/session/session';
import { reportError } from './reporter';

/** The router's own view of a failed screen, which also lets the makers know. */
export function ReportingErrorBoundary(props: ErrorBoundaryProps) {
  const { error } = props;
  useEffect(() => {
    void reportError(error, { source: 'render' });
    // It may be a record of the cache that can't be drawn, and would fail again at each start.
    void clearQueryCache({ keep: sessionKey });
  }, [error]);
  return <ErrorBoundary {...props} />;
}
