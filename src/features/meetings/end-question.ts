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

/** Whether the host is sure to end a recording, after which it can't go on. */
export const confirmRecordingEnd = (cancel: string): Promise<boolean> =>
  confirmAsync({
    title: t('结束录音？'),
    message: t('录音将停止，AI 将根据转写内容生成会议纪要草稿。'),
    confirm: t('确认结束'),
    cancel,
  });
