import { LeftAbout } from '@/core/form/left-about';
import { type LoadStateProps, PageState } from '@/core/query/load-state';
import { meetingPath } from '@/features/work/meetings/meeting-api';
import { t } from '@/i18n/locale';

type MeetingLoadProps = Omit<LoadStateProps, 'missing'> & { id: string };

/** Stands in for a page about a meeting until all of it is there, or says why it never will be. */
export const MeetingLoad = ({ id, ...load }: MeetingLoadProps) => (
  <>
    <PageState {...load} missing={t('该会议不存在或你无权查看')} />
    <LeftAbout path={meetingPath(id)} query={load.query} />
  </>
);
