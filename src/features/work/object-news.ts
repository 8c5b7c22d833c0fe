import type { ServerEvent } from '@/contracts/realtime';

/** An object of which the site tells that something about it has changed; a draft among them. */
type ToldOf = { type: string; id: string };

/** What an event speaks of. An event that is new here is kept up with by lists, cards and what waits alike. */
export function objectsToldOf(event: ServerEvent): ToldOf[] {
  switch (event.type) {
    case 'work.object.updated':
      return [{ type: event.objectType, id: event.objectId }];
    case 'skills.workshop.updated':
      return [...toldOf('skill_draft', event.draftId), ...toldOf('skill_suggestion', event.suggestionId)];
    case 'conversation.message.updated':
      // It may have been decided, or corrected.
      return toldOf('draft', event.patch.content?.draftId);
    default:
      return [];
  }
}

const toldOf = (type: string, id: unknown): ToldOf[] => (typeof id === 'string' ? [{ type, id }] : []);

/** Several of them often change together, and each tells of itself: lists wait so long for the others. */
export const NEWS_PACE = { paceMs: 500 };

/** Whether an event tells of such an object; without an id, of any. */
export const newsOf =
  (types: readonly string[], id?: string) =>
  (event: ServerEvent): boolean =>
    objectsToldOf(event).some((told) => types.includes(told.type) && (id === undefined || told.id === id));
