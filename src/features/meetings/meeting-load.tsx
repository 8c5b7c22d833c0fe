import { Stack } from 'expo-router';
import { errorMessage } from '@/core/http/client';
import { isMissing } from '@/core/http/failures';
import { t } from '@/i18n/locale';
import { Empty, ErrorState, Loading } from '@/ui';

type Load = { error: unknown; refetch: () => unknown };

export type MeetingLoadProps = {
  /** What the page is made of. */
  loads: readonly Load[];
  /** Said in place of what went wrong. */
  failed?: string;
};

/** Stands in for a page about a meeting until all of it is there, or says why it never will be. */
export const MeetingLoad = (props: MeetingLoadProps) => (
  <>
    {/* Nothing can be done to a meeting that is gone. */}
    <Stack.Screen options={{ headerRight: undefined }} />
    <LoadState {...props} />
  </>
);

function LoadState({ loads, failed }: MeetingLoadProps) {
  const error = loads.find((load) => load.error)?.error;
  if (!error) return <Loading />;
  if (isMissing(error)) return <Empty title={t('该会议不存在或你无权查看')} />;
  const retry = () => {
    for (const { refetch } of loads) void refetch();
  };
  return <ErrorState message={failed ?? errorMessage(error, t('加载失败，请稍后重试'))} onRetry={retry} />;
}
