import { targetOf } from '@/core/links/link-map';
import type { ScreenTarget } from '@/core/links/screens';

/**
 * The work objects that open in a sheet of their own, from wherever they are mentioned, and the screens to which the
 * site's addresses of them lead.
 */
const SCREEN_KINDS = {
  task: 'task',
  task_request: 'taskRequest',
  meeting: 'meeting',
  schedule: 'schedule',
  approval: 'approval',
} satisfies Record<string, ScreenTarget['kind']>;
export type DetailType = keyof typeof SCREEN_KINDS;

export const isDetailType = (type: unknown): type is DetailType =>
  typeof type === 'string' && Object.hasOwn(SCREEN_KINDS, type);

/** The object that an address of the site names. */
export function viewerTargetFromHref(href: string): { type: DetailType; id: string } | null {
  const target = targetOf(href);
  const type = Object.keys(SCREEN_KINDS)
    .filter(isDetailType)
    .find((one) => SCREEN_KINDS[one] === target.kind);
  return type && 'id' in target ? { type, id: target.id } : null;
}

/** What opens for an object that a card or a pending item is about; an invitation opens its meeting. */
export function viewerTypeOf(objectType: string | null | undefined): DetailType | null {
  if (objectType === 'meeting_invitation') return 'meeting';
  return isDetailType(objectType) ? objectType : null;
}
