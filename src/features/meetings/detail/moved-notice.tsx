import { useState } from 'react';
import type { MeetingDto } from '@/contracts/meetings';
import type { Window } from '@/features/work/days/calendar';
import { formatRange } from '@/features/work/meetings/meeting-times';
import { t } from '@/i18n/locale';
import { Notice } from '@/ui/form';

type MovedNoticeProps = {
  meeting: MeetingDto;
  chosen: Window;
  /** The times that those were to replace, when they were chosen in an earlier form. */
  over?: unknown;
};

/** Says to when a meeting has been moved since its form was opened: the chosen times take the place of those. */
export function MovedNotice({ meeting, chosen, over }: MovedNoticeProps) {
  const own = { start: meeting.startAt, end: meeting.endAt };
  // One that is overdue still has its own time, whatever was proposed in the place of that.
  const [begun] = useState(meeting.overdue ? own : ((over as Window | undefined) ?? own));
  const isKnown = [begun, chosen].some(
    ({ start, end }) =>
      +new Date(start) === Date.parse(meeting.startAt) && +new Date(end) === Date.parse(meeting.endAt),
  );
  if (isKnown) return null;
  return (
    <Notice title={t('内容已被其他人修改，请查看最新内容后重试')} body={formatRange(meeting.startAt, meeting.endAt)} />
  );
}
