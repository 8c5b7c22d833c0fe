import { t } from '@/i18n/locale';
import { confirmAsync } from '@/ui';
import { holdsUnsentWords } from './own-storage';

/** What can't wait for the next sign-in, such as sound without a line. Each says what of it is there, if anything. */
const losses: (() => string | null)[] = [];
export const tellLoss = (loss: () => string | null): void => void losses.push(loss);

export const lossesNow = (): string[] => losses.flatMap((loss) => loss() ?? []);

/** Asks whether to sign out, and says what would go from this device. */
export async function confirmSignOut(question: string): Promise<boolean> {
  const words = (await holdsUnsentWords()) ? [t('还有未发送的内容，退出后会从本机删除。')] : [];
  return confirmAsync({
    title: t('退出登录'),
    message: [...words, ...lossesNow(), question].join('\n'),
    confirm: t('退出登录'),
    destructive: true,
  });
}

/** Asks before somebody goes to another site, but only where that loses something: their words wait for them. */
export async function confirmSwitch(): Promise<boolean> {
  const lost = lossesNow();
  if (!lost.length) return true;
  return confirmAsync({
    title: t('切换服务器'),
    message: [...lost, t('切换服务器将退出当前登录')].join('\n'),
    confirm: t('切换服务器'),
    destructive: true,
  });
}
