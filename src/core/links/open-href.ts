import { t } from '@/i18n/locale';
import { openInAppBrowser } from '@/platform/browser';
import { toast } from '@/ui';
import { type LinkTarget, targetOf } from './link-map';
import { openDetail, openProject, openProjectPage, openScreen, openTab } from './navigation';
import { serverLabel } from './site-label';

type Options = {
  /** What a link to the reminders does; nothing where they are not expected. */
  openReminders?: () => void;
};

/** Opens what a link means: a screen, a word why there is none, or the in-app browser, whose failure rejects. */
export const openHref = (href: string, options?: Options): Promise<void> => openTarget(targetOf(href), options);

export async function openTarget(target: LinkTarget, { openReminders }: Options = {}): Promise<void> {
  switch (target.kind) {
    case 'web':
      return openWebPage(target.url);
    case 'web-only':
      return explainWebOnly();
    case 'other-server':
      return explainOtherServer(serverLabel(target.server));
    case 'reminders':
      return openReminders?.();
    case 'project':
      return openProjectTarget(target);
    case 'projects':
      return openTab('/projects');
    default:
      return openScreen(target);
  }
}

/** The space lies below its page and the task above both, so that going back leads through them. */
function openProjectTarget({ id, messageId, page, taskId }: Extract<LinkTarget, { kind: 'project' }>) {
  openProject(id, { focus: messageId });
  if (page) openProjectPage(id, page);
  if (taskId) openDetail('task', taskId);
}

/** Links come from anyone: a script or a local file must not run where the token is in reach. */
export async function openWebPage(url: string): Promise<void> {
  if (/^https?:/i.test(url)) await openInAppBrowser(url);
}

export const explainWebOnly = () => toast(t('该页面暂不支持在手机上查看，请在网页端打开'));

export const explainOtherServer = (server: string) => toast(t('该链接属于{server}服务器，请先切换服务器', { server }));
