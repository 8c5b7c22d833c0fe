import { useState } from 'react';
import type { MeetingTaskDraft, MinutesDto } from '@/contracts/meeting-records';
import { isTooLong } from '@/core/form/notes';
import { t } from '@/i18n/locale';
import { confirmAsync } from '@/ui';
import { DRAFT_LIMITS, followDrafts, invalidDraftKeys, newDraftRow, newRowKey } from '../minutes/minutes-rules';

export type DraftRows = readonly MeetingTaskDraft[];

/** What is done to one draft. */
export type DraftEdits = {
  toggle: (key: string) => void;
  patch: (key: string, change: Partial<MeetingTaskDraft>) => void;
  remove: (key: string) => Promise<void>;
};

const NONE: DraftRows = [];

const addedRow = () => newDraftRow(newRowKey(), t('事项已完成并同步相关方'));

const textsOf = ({ title, description, completionCriteria }: MeetingTaskDraft) => [
  title,
  description,
  completionCriteria,
];

/** What somebody has written in the drafts, of which the site has those that are `kept`. */
export const writtenIn = (rows: DraftRows, kept: DraftRows): string[] =>
  rows.flatMap((row) => {
    const begun = textsOf(kept.find(({ key }) => key === row.key) ?? addedRow());
    return textsOf(row).filter((text) => !begun.includes(text));
  });

/**
 * The drafts as the site has them, and what the person makes of them, or had made of them before. `onSeek` hears of a
 * draft that has opened by itself, wherever it stands; null once the person opens another.
 */
export function useDraftRows(
  latest: MinutesDto['taskDrafts'],
  onSeek: (key: string | null) => void,
  left: { rows: DraftRows; kept: DraftRows },
) {
  const hasLeft = left.rows.length + left.kept.length > 0;
  const [rows, setRows] = useState(hasLeft ? left.rows : (latest ?? NONE));
  /** What the site has of them. */
  const [kept, setKept] = useState(hasLeft ? left.kept : (latest ?? NONE));
  const [read, setRead] = useState(hasLeft ? null : latest);
  if (latest && latest !== read) {
    setRead(latest);
    setRows(followDrafts(rows, kept, latest));
    setKept(latest);
  }
  const [openKey, setOpenKey] = useState<string | null>(null);
  const [marked, setMarked] = useState<ReadonlySet<string>>(new Set());
  const incomplete = invalidDraftKeys(rows);
  // Made once, so that typing into one draft doesn't draw the others anew.
  const [edits] = useState<DraftEdits>(() => ({
    toggle: (key) => {
      onSeek(null);
      setOpenKey((now) => (now === key ? null : key));
    },
    patch: (key, change) => setRows((now) => now.map((row) => (row.key === key ? { ...row, ...change } : row))),
    remove: async (key) => {
      if (await mayRemove()) setRows((now) => now.filter((row) => row.key !== key));
    },
  }));
  /** Takes the site's drafts as they are, also those that were deleted here. */
  const beginAnew = () => {
    setRows(NONE);
    setKept(NONE);
    setRead(null);
  };
  const open = (key: string) => {
    setOpenKey(key);
    onSeek(key);
  };

  return {
    rows,
    kept,
    hasChanges: rows.length !== kept.length || rows.some((row, place) => row !== kept[place]),
    openKey,
    edits,
    beginAnew,
    isMarked: (key: string) => marked.has(key) && incomplete.has(key),
    add: () => {
      const row = addedRow();
      setRows((now) => [...now, row]);
      open(row.key);
    },
    /** Whether a text is too long; the first draft with such a one opens, and says so. */
    showTooLong: (): boolean => {
      const first = rows.find((row) => isTooLong(row, DRAFT_LIMITS));
      if (first) open(first.key);
      return first !== undefined;
    },
    /** Whether something is missing; the first draft that lacks it opens. */
    markIncomplete: (): boolean => {
      const first = rows.find(({ key }) => incomplete.has(key));
      if (!first) return false;
      setMarked(incomplete);
      open(first.key);
      return true;
    },
  };
}

const mayRemove = (): Promise<boolean> =>
  confirmAsync({
    title: t('删除会后任务？'),
    message: t('删除后，这条会后任务草稿不会生成。'),
    confirm: t('确认删除'),
    cancel: t('暂不删除'),
    destructive: true,
  });
