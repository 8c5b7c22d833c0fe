import type { ErrorBoundaryProps } from 'expo-router';
import { useEffect, useState } from 'react';
import { clearQueryCache } from '@/core/query/query-client';
import { holdsStoredData } from '@/core/query/stored-cache';
import { sessionKey } from '@/core/session/session';
import { t } from '@/i18n/locale';
import { ErrorState, Screen } from '@/ui';
import { reportError } from './reporter';

/**
 * Stands in for a screen that failed, and lets the makers know. It may be a record of the last run that can't be drawn:
 * the app first goes on without these.
 */
export function ReportingErrorBoundary({ error, retry }: ErrorBoundaryProps) {
  const [goesOn] = useState(holdsStoredData);
  useEffect(() => {
    void reportError(error, { source: 'render' });
    const cleared = clearQueryCache({ keep: sessionKey });
    if (goesOn) void cleared.then(retry);
  }, [error, goesOn, retry]);
  return (
    <Screen>{goesOn ? null : <ErrorState message={t('系统繁忙，请稍后重试')} onRetry={() => void retry()} />}</Screen>
  );
}
