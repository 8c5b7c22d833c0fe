import { useState } from 'react';
import type { MeetingDto } from '@/contracts/meetings';
import type { Window } from '@/features/work/days/calendar';
import { formatRange } from '@/features/work/meetings/meeting-times';
import { t } from '@/i18n/locale';
import { Notice } from '@/ui/form';

/** Says to when a meeting has been moved since its form was opened: the chosen times take the place of those. */
export function MovedNotice({ meeting, chosen }: { meeting: MeetingDto; chosen: Window }) {
  const { startAt, endAt } = meeting;
  const [opened] = useState({ startAt, endAt });
  const isKnown = [opened, { startAt: chosen.start, endAt: chosen.end }].some(
    (one) => +new Date(one.startAt) === Date.parse(startAt) && +new Date(one.endAt) === Date.parse(endAt),
  );
  if (isKnown) return null;
  return <Notice title={t('内容已被其他人修改，请查看最新内容后重试')} body={formatRange(startAt, endAt)} />;
}
