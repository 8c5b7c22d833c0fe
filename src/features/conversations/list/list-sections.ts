import type { ConversationDto } from '@/contracts/conversations';
import { t } from '@/i18n/locale';
import { buildSections, type ListSection, needsAttention, SECTION_ORDER, sectionTitle } from './list-rules';

export type Collapsed = Record<ListSection, boolean>;

/** What a person looks for least often starts folded. */
export const COLLAPSED_AT_FIRST: Collapsed = {
  direct: false,
  group: false,
  work: false,
  automation: true,
  archived: true,
};

type SectionBase = {
  title: string;
  /** Something in it is unread or waits for the user. */
  attention: boolean;
  rows: readonly ConversationDto[];
  /** The rows that show: none while it is folded. */
  data: readonly ConversationDto[];
};
export type ChatSection = SectionBase &
  ({ key: 'assistant'; collapsed?: undefined } | { key: ListSection; collapsed: boolean });

type ListInput = {
  list: readonly ConversationDto[];
  earlierWork: readonly ConversationDto[];
  pendingIds: ReadonlySet<string>;
  collapsed: Collapsed;
};

/**
 * The work conversations that only the wider list has; of those in both it may hold an older state. Anything else
 * that is missing in the list was left or deleted meanwhile.
 */
export function earlierIn(
  wider: readonly ConversationDto[] | undefined,
  list: readonly ConversationDto[],
): ConversationDto[] {
  const known = new Set(list.map(({ id }) => id));
  return wider?.filter(({ id, type }) => type === 'work' && !known.has(id)) ?? [];
}

/** The list as it stands on the screen, and the work conversations whether folded or not. */
export function chatSections({ list, earlierWork, pendingIds, collapsed }: ListInput): {
  sections: ChatSection[];
  work: ConversationDto[];
} {
  const { assistant, ...rows } = buildSections(list);
  // Some sites leave out also what was archived since.
  const earlier = buildSections(earlierWork);
  for (const key of ['work', 'archived'] as const) rows[key].push(...earlier[key]);
  const sections: ChatSection[] = assistant
    ? [{ key: 'assistant', title: t('我的助理'), attention: false, rows: [assistant], data: [assistant] }]
    : [];
  for (const key of SECTION_ORDER) {
    const own = rows[key];
    // Work stays without rows too: earlier conversations are found at its foot.
    if (!own.length && key !== 'work') continue;
    sections.push({
      key,
      title: sectionTitle(key, own.length),
      attention: needsAttention(own, pendingIds),
      collapsed: collapsed[key],
      rows: own,
      data: collapsed[key] ? [] : own,
    });
  }
  return { sections, work: rows.work };
}

/** The first unread row below those in sight, or else above them. */
export function nextUnread(sections: readonly ChatSection[], inSight: ReadonlySet<string>) {
  const all = sections.flatMap((section) => section.rows.map((row) => ({ section, row })));
  const isNext = ({ row }: (typeof all)[number]) => row.unread && !inSight.has(row.id);
  const last = all.findLastIndex(({ row }) => inSight.has(row.id));
  return all.slice(last + 1).find(isNext) ?? all.find(isNext);
}
