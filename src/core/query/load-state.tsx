import { errorMessage } from '@/core/http/client';
import { t } from '@/i18n/locale';
import { ErrorState, Loading } from '@/ui';

export type LoadStateProps = { query: { isError: boolean; error: unknown; refetch: () => unknown } };

/** Stands in for what is still to come, or says why it doesn't. */
export function LoadState({ query }: LoadStateProps) {
  if (!query.isError) return <Loading />;
  const message = errorMessage(query.error, t('加载失败，请稍后重试'));
  return <ErrorState message={message} onRetry={() => void query.refetch()} />;
}
