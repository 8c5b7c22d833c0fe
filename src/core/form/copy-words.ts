import { t } from '@/i18n/locale';
import { copyText } from '@/platform/clipboard';
import { toast } from '@/ui';

export async function copyWords(text: string) {
  await copyText(text);
  toast(t('已复制'), 'success');
}
