import type { ServerEvent } from '@/contracts/realtime';

/** One message alone has the site tell several times of its conversation. */
export const UPDATE_PACE = { paceMs: 800 };

/** Whether an event tells that the entry of a conversation has changed; without an id, of any. */
export const isUpdateOf =
  (id?: string) =>
  (event: ServerEvent): boolean =>
    event.type === 'conversation.updated' && (id === undefined || event.conversationId === id);

/** Whether an event brings a note such as tells that members came or went. */
export const isNoteIn =
  (id: string | null | undefined) =>
  (event: ServerEvent): boolean =>
    event.type === 'conversation.message.created' &&
    event.conversationId === id &&
    event.message.kind === 'system_note';
