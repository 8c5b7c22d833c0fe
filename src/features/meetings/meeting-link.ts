import { t } from '@/i18n/locale';
import { openExternal, openInAppBrowser } from '@/platform/browser';
import { toast } from '@/ui';

const SCHEME = /^[a-z][a-z\d+.-]*:/i;
/** Would be taken for a scheme: "meet.example.com:8443/room". */
const HOST_WITH_PORT = /^[a-z\d-]+(\.[a-z\d-]+)+:\d{1,5}(?=[/?#]|$)/i;
const SCRIPT = /^(javascript|data|vbscript):/i;

/** The whole address of a link as somebody wrote it, or null for what must not be opened: links come from anyone. */
export function meetingAddress(link: string): string | null {
  const text = link.trim();
  if (SCRIPT.test(text)) return null;
  return SCHEME.test(text) && !HOST_WITH_PORT.test(text) ? text : `https://${text}`;
}

/** Opens where a meeting is held, which may be another app; `inApp` keeps web pages above the current screen. */
export async function openMeetingLink(link: string, { inApp = false } = {}): Promise<void> {
  const address = meetingAddress(link);
  const open = inApp && /^https?:/i.test(address ?? '') ? openInAppBrowser : openExternal;
  const opened = address ? open(address) : Promise.reject();
  await opened.catch(() => toast(t('无法打开链接'), 'error'));
}
