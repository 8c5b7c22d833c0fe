import { t } from '@/i18n/locale';
import { DateTimeField } from '@/ui/date-time-field';
import { moveStart, startOfDay, type Window } from '../days/calendar';

/** When something begins and ends. A new beginning leaves it as long as it was, a new end changes nothing else. */
export function StartEndFields({ start, end, onChange }: Window & { onChange: (times: Window) => void }) {
  return (
    <>
      <DateTimeField
        required
        label={t('开始时间')}
        value={start}
        onChange={(moment) => onChange(moveStart(start, end, moment))}
      />
      <DateTimeField
        required
        label={t('结束时间')}
        value={end}
        minimumDate={startOfDay(start)}
        onChange={(moment) => onChange({ start, end: moment })}
      />
    </>
  );
}
