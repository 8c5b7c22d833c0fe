import { openDetail } from '@/core/links/navigation';
import { openHref } from '@/core/links/open-href';
import { t } from '@/i18n/locale';
import { openExternal } from '@/platform/browser';
import { toast } from '@/ui';

/** Opens a link that an assistant wrote; one that could run or read something on the device does nothing. */
export function openLink(href: string): void {
  const link = href.trim();
  const taskId = /^task:([\da-f-]{36})$/i.exec(link)?.[1];
  if (taskId) openDetail('task', taskId);
  else if (/^(\/|https?:\/\/)/i.test(link)) openHref(link).catch(() => toast(t('无法打开链接')));
  else if (/^(mailto|tel):/i.test(link)) openExternal(link).catch(() => {});
}
