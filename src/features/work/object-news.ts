import type { ServerEvent } from '@/contracts/realtime';

type ObjectType = Extract<ServerEvent, { type: 'work.object.updated' }>['objectType'];

/** Several of them often change together, and each tells of itself: lists wait so long for the others. */
export const NEWS_PACE = { paceMs: 500 };

/** Whether an event tells of such an object; without an id, of any. */
export const newsOf =
  (types: readonly ObjectType[], id?: string) =>
  (event: ServerEvent): boolean =>
    event.type === 'work.object.updated' &&
    types.includes(event.objectType) &&
    (id === undefined || event.objectId === id);

/** The draft of which a changed message tells: it may have been decided, or corrected. */
export function draftToldOf(event: ServerEvent): string | null {
  const draftId = event.type === 'conversation.message.updated' && event.patch.content?.draftId;
  return typeof draftId === 'string' ? draftId : null;
}
