import { answerRationale, askRationale } from '@/core/prompts/prompts';
import { ownName } from '@/core/session/session';
import { t } from '@/i18n/locale';
import { askNotificationPermission, getNotificationPermission } from '@/platform/notifications';
import { storage } from '@/platform/storage';
import { untilInFront } from '@/platform/until-in-front';
import { isOptedOut } from './opt-out';
import { getPushState } from './push-state';
import { ensureChannel, syncSubscription } from './subscription';

export const RATIONALE_SNOOZE_MS = 604_800_000;

/** Whoever gets the phone next is asked anew. */
const dismissedKey = (): string => ownName('vl.push.rationaleDismissedAt');

/** Whether the explanation was put off long enough ago, or never. */
async function isDue(): Promise<boolean> {
  const dismissedAt = Number.parseInt((await storage.get(dismissedKey()).catch(() => null)) ?? '', 10);
  return Number.isNaN(dismissedAt) || Date.now() - dismissedAt >= RATIONALE_SNOOZE_MS;
}

/** Explains what notifications are for, and asks the system for them if the person likes the idea. */
export async function offerPermission(signal: AbortSignal): Promise<void> {
  await untilInFront();
  if (await isOptedOut()) return;
  const { status, canAskAgain } = await getNotificationPermission();
  if (status === 'granted' || !canAskAgain || !(await isDue())) return;
  if (signal.aborted) return;
  signal.addEventListener('abort', () => answerRationale(false));
  const isWanted = await askRationale({
    icon: 'notifications',
    title: t('开启通知'),
    body: t('新消息、AI 回复和提醒会以系统通知提醒你，应用不在前台时也能及时收到。可随时在「提醒偏好」中关闭。'),
    confirm: t('允许'),
    dismiss: t('以后再说'),
  });
  if (signal.aborted) return;
  if (!isWanted) return storage.set(dismissedKey(), String(Date.now())).catch(() => {});
  await storage.remove(dismissedKey()).catch(() => {});
  await ensureChannel();
  await askNotificationPermission();
  await syncSubscription();
  await getPushState();
}
