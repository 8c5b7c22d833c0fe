import {
  ArchiveConversationInput,
  DeleteConversationsInput,
  MarkReadInput,
  OpenDirectConversationInput,
  PinConversationInput,
  RenameConversationInput,
} from '@/contracts/conversations';
import type { Person } from '../enterprise';
import { Problem } from '../http';
import type { Site } from '../site';
import { searchTalks } from './search';
import type { Talk, Talks } from './talks';

const DAY_MS = 86_400_000;
/** Work conversations that rested for so long leave the plain list. */
const EARLIER_AFTER_MS = 30 * DAY_MS;

const lastAt = ({ messages }: Talk): string => messages.at(-1)?.createdAt ?? '';

/** What somebody has pinned or archived is looked for where it was put. */
function isEarlierWork(talk: Talk, me: Person): boolean {
  const { pinned, archived } = talk.seats.get(me.id)!;
  const hasRested = Date.now() - Date.parse(lastAt(talk)) > EARLIER_AFTER_MS;
  return talk.type === 'work' && !talk.automationId && !pinned && !archived && hasRested;
}

/** Why a conversation can't be deleted; null when it can. */
function keptBecause(talk: Talk, me: Person): string | null {
  if (talk.type === 'group' && talk.ownerId === me.id && !talk.dissolvedAt) return '群主需先解散群聊';
  if (talk.active) return '进行中的工作对话需先停止';
  return null;
}

export function conversationRoutes({ on, enterprise }: Site, talks: Talks) {
  const entry = (talk: Talk, me: Person) => talks.entryFor(talk, me.id);

  /** A work conversation is its owner's alone and ends; of others only the list entry goes. */
  function remove(talk: Talk, me: Person) {
    if (talk.type === 'work') talks.remove(talk);
    talks.place(talk, me.id, { hidden: true });
  }

  on('GET /conversations', {}, ({ me, query }) =>
    talks
      .listed(me.id)
      .filter((talk) => talk.type !== 'assistant' && (query.has('all') || !isEarlierWork(talk, me)))
      .sort((a, b) => lastAt(b).localeCompare(lastAt(a)))
      .map((talk) => entry(talk, me)),
  );
  on('GET /conversations/assistant', {}, ({ me }) => entry(talks.withAssistant(me), me));
  on('GET /conversations/search', {}, ({ me, query }) => searchTalks(talks, me, query.get('q') ?? ''));
  on('GET /conversations/:id', {}, ({ me, params }) => entry(talks.get(params.id!, me.id), me));

  on('POST /conversations/direct', { body: OpenDirectConversationInput }, ({ me, body }) => {
    const talk = talks.between(me, enterprise.personOf(body.employeeId));
    talks.place(talk, me.id, { hidden: false, archived: false });
    return entry(talk, me);
  });
  on('POST /conversations/work', {}, ({ me }) => entry(talks.open({ type: 'work' }, [me.id]), me));

  on('POST /conversations/:id/pin', { body: PinConversationInput }, ({ me, params, body }) =>
    talks.place(talks.get(params.id!, me.id), me.id, body),
  );
  on('POST /conversations/:id/archive', { body: ArchiveConversationInput }, ({ me, params, body }) =>
    talks.place(talks.get(params.id!, me.id), me.id, body.archived ? { archived: true, pinned: false } : body),
  );
  on('POST /conversations/:id/read', { body: MarkReadInput }, ({ me, params, body }) =>
    talks.read(talks.get(params.id!, me.id), me.id, body.seq),
  );
  on('PATCH /conversations/:id', { body: RenameConversationInput }, ({ me, params, body }) => {
    const talk = talks.get(params.id!, me.id);
    talk.title = body.title;
    talks.touch(talk);
  });

  on('DELETE /conversations/:id', {}, ({ me, params }) => {
    const talk = talks.get(params.id!, me.id);
    const reason = keptBecause(talk, me);
    if (reason) throw new Problem(409, 'CONFLICT', reason);
    remove(talk, me);
  });
  on('POST /conversations/delete', { body: DeleteConversationsInput }, ({ me, body }) => {
    const found = body.ids.map((id) => talks.get(id, me.id));
    const refused = found.flatMap((talk) => {
      const reason = keptBecause(talk, me);
      return reason ? { id: talk.id, reason } : [];
    });
    const deleted = found.filter((talk) => !keptBecause(talk, me));
    for (const talk of deleted) remove(talk, me);
    return { deleted: deleted.map(({ id }) => id), refused };
  });
}
