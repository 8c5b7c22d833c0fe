import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';
import type { MeetingTaskDraft, MinutesDto } from '@/contracts/meeting-records';
import { errorMessage } from '@/core/http/client';
import { isUnanswered } from '@/core/http/failures';
import { useOnePressOf } from '@/core/http/use-one-press';
import { writeAndTell } from '@/core/http/write';
import { fetchAnew } from '@/core/query/fetch-anew';
import { meetingKeys } from '@/features/work/cache-keys';
import { meetingApi } from '@/features/work/meetings/meeting-api';
import { useInvalidateMeeting } from '@/features/work/meetings/meetings.data';
import { t } from '@/i18n/locale';
import { showAlert } from '@/platform/alert';
import { confirmAsync, toast } from '@/ui';
import { recoverMinutes } from '../minutes/minutes.data';
import { invalidDraftKeys, landedTaskDrafts, newDraftRow, newRowKey } from '../minutes/minutes-rules';

type Rows = readonly MeetingTaskDraft[];

/** What is done to one draft. */
export type DraftEdits = {
  toggle: (key: string) => void;
  patch: (key: string, change: Partial<MeetingTaskDraft>) => void;
  remove: (key: string) => Promise<void>;
};

type BoardEvents = {
  /** The tasks have been made. */
  onConfirmed: () => void;
  /** A draft has opened by itself, wherever it stands; null once the person opens another. */
  onSeek: (key: string | null) => void;
};

/** The drafts of a meeting's tasks while their host works on them. Without any, the assistant begins. */
export function useDraftBoard({ meetingId: id, taskDrafts }: MinutesDto, { onConfirmed, onSeek }: BoardEvents) {
  const client = useQueryClient();
  const refresh = useInvalidateMeeting(id);
  const { running, press } = useOnePressOf<'extract' | 'save' | 'confirm'>();
  const [rows, setRows] = useState<Rows>(taskDrafts ?? []);
  /** What the site has of them. */
  const [kept, setKept] = useState(rows);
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
      const isSure = await confirmAsync({
        title: t('删除会后任务？'),
        message: t('删除后，这条会后任务草稿不会生成。'),
        confirm: t('确认删除'),
        cancel: t('暂不删除'),
        destructive: true,
      });
      if (isSure) setRows((now) => now.filter((row) => row.key !== key));
    },
  }));

  const extract = () =>
    press('extract', async () => {
      const show = (drafts: Rows) => {
        setRows(drafts);
        setKept(drafts);
        setOpenKey(null);
        setMarked(new Set());
      };
      try {
        show(await meetingApi.generateTaskDrafts(id));
      } catch (error) {
        const hasLanded = (minutes: MinutesDto) => landedTaskDrafts(taskDrafts, minutes) !== null;
        const found = isUnanswered(error) ? await recoverMinutes(client, id, hasLanded) : null;
        if (found?.taskDrafts) show(found.taskDrafts);
        else toast(errorMessage(error, t('生成失败')), 'error');
      }
    });

  const begin = useEffectEvent(() => {
    if (!taskDrafts?.length) void extract();
  });
  useEffect(() => begin(), []);

  const openRow = (key: string) => {
    setOpenKey(key);
    onSeek(key);
  };

  const add = () => {
    const row = newDraftRow(newRowKey(), t('事项已完成并同步相关方'));
    setRows((now) => [...now, row]);
    openRow(row.key);
  };

  const save = () =>
    press('save', async () => {
      const saved = await writeAndTell(meetingApi.saveTaskDrafts(id, rows), {
        done: t('草稿已保存'),
        failed: t('保存失败'),
      });
      if (!saved) return;
      setKept(rows);
      void fetchAnew(client, { queryKey: meetingKeys.minutes(id) });
    });

  const confirm = async () => {
    if (!rows.length) return toast(t('请先添加或生成任务'), 'error');
    const first = rows.find(({ key }) => incomplete.has(key));
    if (first) {
      setMarked(incomplete);
      openRow(first.key);
      return showAlert(
        t('请补全任务信息'),
        t('任务必须填写任务标题、负责人和计划结束时间（截止时间）；计划开始为可选项。'),
        [{ text: t('确定') }],
      );
    }
    return press('confirm', async () => {
      const made = await confirmOrFind();
      if (made === null) return;
      toast(t('已生成 {n} 项任务，负责人已收到通知', { n: made }), 'success');
      void refresh();
      onConfirmed();
    });
  };

  /** How many tasks there are now. A call without an answer may have made them as well. */
  const confirmOrFind = async (): Promise<number | null> => {
    try {
      return await meetingApi.confirmTasks(id, rows);
    } catch (error) {
      const isMade = ({ tasksGeneratedAt }: MinutesDto) => tasksGeneratedAt !== null;
      if (isUnanswered(error) && (await recoverMinutes(client, id, isMade))) return rows.length;
      toast(errorMessage(error, t('生成失败')), 'error');
      return null;
    }
  };

  return {
    rows,
    hasChanges: rows.length !== kept.length || rows.some((row, place) => row !== kept[place]),
    running,
    // What is written while the tasks are being made would go with the board.
    openKey: running === 'confirm' ? null : openKey,
    edits,
    isMarked: (key: string) => marked.has(key) && incomplete.has(key),
    extract,
    add,
    save,
    confirm,
  };
}
