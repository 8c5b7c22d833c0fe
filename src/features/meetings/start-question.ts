import type { MeetingDto } from '@/contracts/meetings';
import { isPlanned } from '@/features/work/meetings/meeting-rules';
import { pickerValue } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { confirmAsync } from '@/ui';

const LONG_MS = 2 * 3_600_000;

/** Whether a host who would begin a meeting long before its time means to: everybody sees that it goes on. */
export async function confirmStart(meeting: MeetingDto): Promise<boolean> {
  const { isHost, startAt } = meeting;
  if (!isHost || !isPlanned(meeting) || !(Date.parse(startAt) - Date.now() > LONG_MS)) return true;
  return confirmAsync({
    title: t('现在就开始会议？'),
    message: t('会议原定于 {time} 开始。现在开始，所有参会人都会看到会议进行中。', {
      time: pickerValue(new Date(startAt)),
    }),
    confirm: t('现在开始'),
    cancel: t('返回'),
  });
}
