import { t } from '@/i18n/locale';
import { copyText } from '@/platform/clipboard';
import { toast } from '@/ui';

/** Copies a text, and says how that went, also to the caller. */
export async function copyWords(text: string, done = t('已复制')): Promise<boolean> {
  try {
    await copyText(text);
    toast(done, 'success');
    return true;
  } catch {
    toast(t('复制失败'), 'error');
    return false;
  }
}
