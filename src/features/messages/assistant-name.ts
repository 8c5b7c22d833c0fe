import type { EmployeeSession } from '@/contracts/session';
import { t, tText } from '@/i18n/locale';

const SUFFIX = '的助理';

/** The site names an assistant after its owner until it gets a name of its own. */
export const isDefaultName = (name: string): boolean => name.endsWith(SUFFIX) && name !== SUFFIX;

/** The name of an assistant or a digital employee, as others see it. */
export const displaySenderName = (name: string): string => tText(name, { trusted: isDefaultName(name) });

type Owner = Pick<EmployeeSession, 'name' | 'assistantName'>;

/** What the employee calls the assistant; the site's own default isn't a name. */
export function assistantDisplayName(owner: Owner | null | undefined): string {
  const name = owner?.assistantName?.trim();
  return !name || [`${owner?.name}${SUFFIX}`, '我的助理'].includes(name) ? t('我的助理') : name;
}
