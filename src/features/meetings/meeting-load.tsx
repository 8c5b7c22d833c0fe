import { type LoadStateProps, PageState } from '@/core/query/load-state';
import { t } from '@/i18n/locale';

/** Stands in for a page about a meeting until all of it is there, or says why it never will be. */
export const MeetingLoad = (props: Omit<LoadStateProps, 'missing'>) => (
  <PageState {...props} missing={t('该会议不存在或你无权查看')} />
);
