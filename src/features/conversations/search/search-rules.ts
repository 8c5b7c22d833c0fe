import {
  type ConversationDto,
  type ConversationSearchDto,
  type ConversationSearchHit,
  nameMatchRank,
  normalizeSearchQuery,
} from '@/contracts/conversations';

export type SearchSections = Pick<ConversationSearchDto, 'conversations' | 'groups' | 'messages'> & {
  /** There are more conversations than these. */
  isCut: boolean;
  /** The site's part is in; until then there are only names known on the device. */
  complete: boolean;
};

type NamesOf = (hit: ConversationSearchHit) => (string | null)[];

const MAX_CONVERSATIONS = 20;

/** A conversation of the list in the form in which the site finds one; spaces aren't searched here. */
export function toSearchHit(conversation: ConversationDto): ConversationSearchHit | null {
  const { id, type, title, counterpart, memberPreview, lastMessageAt, archived, dissolvedAt, automationId } =
    conversation;
  if (type === 'project') return null;
  return {
    id,
    type,
    title,
    counterpart: counterpart
      ? { id: counterpart.id, name: counterpart.name, avatarFileId: counterpart.avatarFileId ?? null }
      : null,
    ...(memberPreview && { memberPreview }),
    lastMessageAt,
    archived: Boolean(archived),
    dissolvedAt,
    automationId: automationId ?? null,
  };
}

/** The names by which a hit is found: the site's own titles both as written and as translated. */
export function searchNamesOf(
  { type, title, counterpart }: ConversationSearchHit,
  { assistantNames, displayTitle }: { assistantNames: string[]; displayTitle: (title: string | null) => string | null },
): (string | null)[] {
  if (type === 'assistant') return ['我的助理', ...assistantNames];
  if (type === 'direct') return [counterpart?.name || title];
  return [title, displayTitle(title)];
}

/** Equal names first, then beginnings, then the rest; the latest first among equals. */
export function rankHits(
  hits: Iterable<ConversationSearchHit>,
  query: string,
  namesOf: NamesOf,
): ConversationSearchHit[] {
  const ranked = Array.from(hits).flatMap((hit) => {
    const ranks = namesOf(hit).flatMap((name) => nameMatchRank(name, query) ?? []);
    return ranks.length ? { hit, rank: Math.min(...ranks), at: hit.lastMessageAt ?? '' } : [];
  });
  ranked.sort((a, b) => a.rank - b.rank || (a.at === b.at ? 0 : a.at < b.at ? 1 : -1));
  return ranked.map(({ hit }) => hit);
}

type SearchInput = {
  query: string;
  /** What the device knows; of two entries with one id the later counts. */
  listed: readonly ConversationDto[];
  server: ConversationSearchDto | undefined;
  namesOf: NamesOf;
};

export function buildSearchSections({ query, listed, server, namesOf }: SearchInput): SearchSections {
  const wanted = normalizeSearchQuery(query);
  if (!wanted) return { conversations: [], groups: [], messages: [], isCut: false, complete: true };
  // The answer to another query, still in hand while the right one loads, is none.
  const answer = server?.query === wanted ? server : null;

  const known = new Map<string, ConversationSearchHit>();
  for (const conversation of listed) {
    const hit = toSearchHit(conversation);
    if (hit) known.set(hit.id, hit);
  }
  for (const hit of answer?.conversations ?? []) if (!known.has(hit.id)) known.set(hit.id, hit);

  const named = rankHits(known.values(), wanted, namesOf);
  const conversations = named.slice(0, MAX_CONVERSATIONS);
  const shown = new Set(conversations.map(({ id }) => id));
  return {
    conversations,
    groups: answer?.groups.filter(({ id }) => !shown.has(id)) ?? [],
    messages: answer?.messages ?? [],
    isCut: named.length > conversations.length,
    complete: answer !== null,
  };
}

/** Cuts the beginning off a text whose match would stand too far right to be seen. */
export function focusSnippet(text: string, query: string, context = 4): string {
  const wanted = query.trim().toLowerCase();
  const at = wanted ? text.toLowerCase().indexOf(wanted) : -1;
  if (at <= context + 1) return text;
  // The cut may fall into the middle of an emoji.
  return `…${text.slice(at - context).replace(/^[\uDC00-\uDFFF]?…?/, '')}`;
}

export type TextPart = { text: string; match: boolean };

export function highlightParts(text: string, query: string): TextPart[] {
  const wanted = query.trim().toLowerCase();
  const lower = text.toLowerCase();
  const parts: TextPart[] = [];
  const add = (from: number, to: number, match: boolean) => {
    if (to > from) parts.push({ text: text.slice(from, to), match });
  };
  let from = 0;
  for (let at = wanted ? lower.indexOf(wanted) : -1; at >= 0; at = lower.indexOf(wanted, from)) {
    add(from, at, false);
    from = at + wanted.length;
    add(at, from, true);
  }
  add(from, text.length, false);
  return parts;
}
