import { t } from '@/i18n/locale';
import { copyText } from '@/platform/clipboard';
import { toast } from '@/ui';

/** Copies a text, and says how that went. */
export async function copyWords(text: string, done = t('已复制')): Promise<void> {
  try {
    await copyText(text);
    toast(done, 'success');
  } catch {
    toast(t('复制失败'), 'error');
  }
}
