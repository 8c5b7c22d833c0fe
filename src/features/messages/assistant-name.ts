import type { EmployeeSession } from '@/contracts/session';
import { t, tText } from '@/i18n/locale';

const SUFFIX = '的助理';

/** The site names an assistant after its owner until it gets a name of its own. */
export const isDefaultName = (name: string): boolean => name.endsWith(SUFFIX) && name !== SUFFIX;

/** The name of an assistant or a digital employee, as others see it. */
export const displaySenderName = (name: string): string => tText(name, { trusted: isDefaultName(name) });

type Owner = Pick<EmployeeSession, 'name' | 'assistantName'>;

/** Whether the site itself called the employee's own assistant so. */
export const isOwnDefaultName = (name: string, owner: Pick<Owner, 'name'> | null | undefined): boolean =>
  [`${owner?.name}${SUFFIX}`, '我的助理'].includes(name);

/** What the employee calls the assistant; the site's own default isn't a name. */
export function assistantDisplayName(owner: Owner | null | undefined): string {
  const name = owner?.assistantName?.trim();
  return !name || isOwnDefaultName(name, owner) ? t('我的助理') : name;
}
