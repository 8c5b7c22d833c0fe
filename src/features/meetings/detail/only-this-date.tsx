import type { MeetingDto } from '@/contracts/meetings';
import { t } from '@/i18n/locale';
import { Text } from '@/ui';

/** Says, where one changes a meeting that repeats, that its other dates stay as they are. */
export const OnlyThisDate = ({ meeting }: { meeting: MeetingDto }) =>
  meeting.seriesId ? (
    <Text variant="label" tone="secondary">
      {t('这是重复会议中的一次：修改仅对这一次生效，其他日期不变。')}
    </Text>
  ) : null;
