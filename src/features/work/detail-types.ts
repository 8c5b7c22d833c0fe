import { detailOf, targetOf } from '@/core/links/link-map';
import { DETAIL_SCREENS, type DetailType } from '@/core/links/screens';

export const isDetailType = (type: unknown): type is DetailType =>
  typeof type === 'string' && Object.hasOwn(DETAIL_SCREENS, type);

/** The object that an address of the site names. */
export const viewerTargetFromHref = (href: string) => detailOf(targetOf(href));

/** What opens for an object that a card or a pending item is about; an invitation opens its meeting. */
export function viewerTypeOf(objectType: string | null | undefined): DetailType | null {
  if (objectType === 'meeting_invitation') return 'meeting';
  return isDetailType(objectType) ? objectType : null;
}
