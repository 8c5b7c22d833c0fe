import { t } from '@/i18n/locale';
import { confirmAsync } from '@/ui';

/** Whether the host is sure to end a meeting for everybody. */
export const confirmEnd = ({ isRecorded = false } = {}): Promise<boolean> =>
  confirmAsync({
    title: t('结束会议'),
    message: isRecorded
      ? t('结束后会议进入已结束状态，录音将一并结束，可整理并发布会议纪要。')
      : t('结束后会议进入已结束状态，可整理并发布会议纪要。'),
    confirm: t('确认结束'),
    cancel: t('返回'),
  });
