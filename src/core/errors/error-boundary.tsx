import type { ErrorBoundaryProps } from 'expo-router';
import { useEffect } from 'react';
import { clearQueryCache } from '@/core/query/query-client';
import { sessionKey } from '@/core/session/session';
import { t } from '@/i18n/locale';
import { ErrorState, Screen } from '@/ui';
import { reportError } from './reporter';

/** Stands in for a screen that failed, and lets the makers know. */
export function ReportingErrorBoundary({ error, retry }: ErrorBoundaryProps) {
  useEffect(() => {
    void reportError(error, { source: 'render' });
    // It may be a record of the cache that can't be drawn, and would fail again at each start.
    void clearQueryCache({ keep: sessionKey });
  }, [error]);
  return (
    <Screen>
      <ErrorState message={t('系统繁忙，请稍后重试')} onRetry={() => void retry()} />
    </Screen>
  );
}
