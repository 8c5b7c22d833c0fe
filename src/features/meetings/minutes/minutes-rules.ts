import type { MeetingTaskDraft, MinutesContent } from '@/contracts/meeting-records';
import { keepEqual } from '@/core/query/share-by-id';
import { stampedKey } from '@/features/work/meetings/meeting-keys';

export const minutesHasContent = (content: MinutesContent | null | undefined): boolean =>
  Object.values(content ?? {}).some((text) => text.trim() !== '');

export type SectionBody = { kind: 'empty' } | { kind: 'bullets'; items: string[] } | { kind: 'text'; text: string };

const BULLET = /^[-•*]\s+/;

/** A section of the minutes as it is laid out: a list when every line is marked as an item of one. */
export function sectionBody(text: string | null | undefined): SectionBody {
  const whole = text?.trim();
  if (!whole) return { kind: 'empty' };
  const lines = whole
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean);
  if (!lines.every((line) => BULLET.test(line))) return { kind: 'text', text: whole };
  return { kind: 'bullets', items: lines.map((line) => line.replace(BULLET, '')) };
}

export const newRowKey = (): string => stampedKey('row', 8);

export const newDraftRow = (key: string, completionCriteria: string): MeetingTaskDraft => ({
  key,
  title: '',
  description: '',
  completionCriteria,
  plannedStartAt: null,
  plannedEndAt: null,
  assigneeEmployeeId: null,
  priority: 'medium',
  requiresAcceptance: false,
  sourceQuote: null,
});

/**
 * Drafts in the hands of a person, once another device has saved the list: what is as it was `known` follows it, and what
 * was written, or deleted, here stays so.
 */
export function followDrafts(
  drafts: readonly MeetingTaskDraft[],
  known: readonly MeetingTaskDraft[],
  latest: readonly MeetingTaskDraft[],
): MeetingTaskDraft[] {
  const isIn = (list: readonly MeetingTaskDraft[]) => (draft: MeetingTaskDraft) =>
    list.some(({ key }) => key === draft.key);
  const written = drafts.filter((draft) => !known.includes(draft));
  const isDeleted = isIn(known.filter((draft) => !isIn(drafts)(draft)));
  const followed = latest.filter((draft) => !isDeleted(draft));
  return [
    ...followed.map((draft) => keepEqual(draft, written.find(({ key }) => key === draft.key) ?? draft)),
    ...written.filter((draft) => !isIn(latest)(draft)),
  ];
}

/** How long the texts of a draft may be. */
export const DRAFT_LIMITS = { title: 120, description: 2000, completionCriteria: 500 };

/** The drafts that lack what every task needs. */
export const invalidDraftKeys = (drafts: readonly MeetingTaskDraft[]): Set<string> =>
  new Set(
    drafts
      .filter(({ title, assigneeEmployeeId, plannedEndAt }) => !title.trim() || !assigneeEmployeeId || !plannedEndAt)
      .map(({ key }) => key),
  );
