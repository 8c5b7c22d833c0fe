import type { TaskDetailDto } from '@/contracts/tasks';
import { shortTime } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { inOneLine } from '@/ui';
import { Timeline } from '@/ui/form';
import { opLogText } from './op-log-text';

/** What was done about a task. */
export const TaskLog = ({ task }: { task: TaskDetailDto }) => (
  <Timeline
    items={task.operationLogs.map(({ id, summary, reason, createdAt }) => ({
      key: id,
      text: opLogText(summary, new Date(createdAt)),
      meta: inOneLine(shortTime(createdAt), reason),
    }))}
    empty={t('暂无操作记录')}
  />
);
