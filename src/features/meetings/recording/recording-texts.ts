import { errorMessage } from '@/core/http/client';
import { formatClock } from '@/i18n/date-texts';
import { t, tText } from '@/i18n/locale';
import type { ToastTone } from '@/ui';
import { type RecordingEnd, RecordingStartError } from './meeting-recording';

export function startErrorMessage(error: unknown): string {
  if (!(error instanceof RecordingStartError)) return errorMessage(error, t('录音启动失败'));
  if (error.reason === 'microphone') return t('无法访问麦克风，请在系统设置中允许 Velmora 使用麦克风');
  if (error.reason === 'offline') return t('网络连接不可用，无法开始录音');
  return tText(error.serverMessage) || t('录音启动失败');
}

/** What people are told of an end that they did not bring about themselves. */
export function endMessage({
  kind,
  isFull,
  unsentSeconds = 0,
  message = '',
}: RecordingEnd): [text: string, tone: ToastTone] | null {
  const time = formatClock(unsentSeconds);
  if (unsentSeconds >= 1 && kind === 'external') return [t('最后 {time} 的录音未能上传', { time }), 'error'];
  if (unsentSeconds >= 1 && kind !== 'lost') return [t('网络恢复后，将补传最后 {time} 的录音', { time }), 'info'];
  if (isFull) return [t('录音已达 4 小时上限，已自动结束'), 'info'];
  if (kind === 'interrupted') return [t('录音被系统中断，已暂停'), 'error'];
  if (kind === 'lost' || kind === 'refused') return [tText(message) || t('网络连接中断，录音已暂停'), 'error'];
  return null;
}
