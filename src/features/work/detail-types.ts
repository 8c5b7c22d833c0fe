/** The work objects that open in a sheet of their own, from wherever they are mentioned. */
const DETAIL_TYPES = ['task', 'task_request', 'meeting', 'schedule', 'approval'] as const;
export type DetailType = (typeof DETAIL_TYPES)[number];

export const isDetailType = (type: string | null | undefined): type is DetailType =>
  DETAIL_TYPES.some((one) => one === type);

/** What opens for an object that a card or a pending item is about; an invitation opens its meeting. */
export function viewerTypeOf(objectType: string | null | undefined): DetailType | null {
  if (objectType === 'meeting_invitation') return 'meeting';
  return isDetailType(objectType) ? objectType : null;
}
