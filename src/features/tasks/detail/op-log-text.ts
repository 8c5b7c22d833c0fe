import { ownTimes } from '@/features/work/days/written-times';
import { t, tText } from '@/i18n/locale';

/** The comma before a further change, unlike one in what people wrote. */
const OP_LOG_SPLIT =
  /，(?=将(?:优先级|开始时间|截止时间)修改为|更新了(?:任务说明|完成标准)|设置为(?:需要发起人验收|无需验收))/;

const NEW_TIME = /将(开始|截止)时间修改为 [^「」]+$/;

/** A line of an object's log, which may tell of several changes at once, and when it was written. */
export const opLogText = (line: string, at?: Date): string =>
  line
    .split(OP_LOG_SPLIT)
    .map((change) => tText(NEW_TIME.test(change) ? ownTimes(change, at) : change))
    .join(t('，'));
