import { askRationale, explainBlocked } from '@/core/push/prompts';
import { t } from '@/i18n/locale';
import { openSystemSettings } from '@/platform/browser';
import { askMicrophonePermission, getMicrophonePermission } from '@/platform/microphone';

/** Says what the microphone is for before the system asks, and where to allow it once the system no longer does. */
export async function ensureMicrophone(): Promise<'granted' | 'declined' | 'blocked'> {
  const { granted, canAskAgain } = await getMicrophonePermission();
  if (granted) return 'granted';
  if (!canAskAgain) {
    explainBlocked(t('无法使用麦克风'), t('请在系统设置中允许 Velmora 使用麦克风'), openSystemSettings);
    return 'blocked';
  }
  const isWanted = await askRationale({
    icon: 'microphone',
    title: t('语音输入'),
    body: t('语音输入需要使用麦克风：你说的话会实时转成文字填入输入框，由你确认后再发送'),
    confirm: t('允许'),
    dismiss: t('取消'),
  });
  return isWanted && (await askMicrophonePermission()).granted ? 'granted' : 'declined';
}
