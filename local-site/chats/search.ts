import {
  type ConversationSearchDto,
  type ConversationSearchHit,
  nameMatchRank,
  normalizeSearchQuery,
} from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import type { Person } from '../enterprise';
import { filesOf } from './previews';
import type { Talk, Talks } from './talks';

const MAX_COUNTED = 99;

const MARKS = /\*\*|~~|`/g;

/** What a message says without its marks, and how its files are called. */
const saidIn = (message: ChatMessageDto, text: string | null): string[] => [
  (text ?? '').replace(MARKS, ''),
  ...filesOf(message).map(({ name }) => name),
];

/** Finds conversations by their name, groups by their members, and messages. */
export function searchTalks(talks: Talks, me: Person, asked: string): ConversationSearchDto {
  const query = normalizeSearchQuery(asked);
  const hits = talks.of(me.id).flatMap((talk) => {
    const hit = hitOf(talks, talk, me);
    return hit ? { talk, hit } : [];
  });
  const isNamed = ({ hit }: (typeof hits)[number]) => nameMatchRank(hit.counterpart?.name ?? hit.title, query) !== null;

  return {
    query,
    conversations: hits.filter(isNamed).map(({ hit }) => hit),
    groups: hits.flatMap(({ talk, hit }) => {
      const names = talk.type === 'group' ? talks.membersOf(talk).map(({ name }) => name) : [];
      const matchedMembers = names.filter((name) => nameMatchRank(name, query) !== null);
      return matchedMembers.length ? { ...hit, matchedMembers } : [];
    }),
    messages: hits.flatMap(({ talk, hit }) => {
      const found = talk.messages.flatMap((message) => {
        const snippet = saidIn(message, talks.previewFor(me.id, message)).find((said) =>
          said.toLowerCase().includes(query.toLowerCase()),
        );
        return snippet ? { ...message, snippet } : [];
      });
      const newest = found.at(-1);
      if (!newest) return [];
      const { id: messageId, senderType, senderName, createdAt, snippet } = newest;
      const count = { hitCount: Math.min(found.length, MAX_COUNTED), hitCountCapped: found.length > MAX_COUNTED };
      return { ...hit, ...count, messageId, snippet, senderType, senderName, createdAt };
    }),
  };
}

function hitOf(talks: Talks, talk: Talk, me: Person): ConversationSearchHit | null {
  const { id, type, title, counterpart, memberPreview, lastMessageAt, archived, dissolvedAt, automationId } =
    talks.entryFor(talk, me.id);
  if (type === 'project') return null;
  return {
    id,
    type,
    title,
    counterpart: counterpart ? { ...counterpart, avatarFileId: counterpart.avatarFileId ?? null } : null,
    memberPreview,
    lastMessageAt,
    archived: archived ?? false,
    dissolvedAt,
    automationId: automationId ?? null,
  };
}
