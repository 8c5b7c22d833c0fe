import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { z } from 'zod';
import { detail } from '@/contracts/detail';
import type { RecurrenceScope, ScheduleDto } from '@/contracts/schedules';
import { api, pathId } from '@/core/http/client';
import { useOnePress } from '@/core/http/use-one-press';
import { writeAndTell } from '@/core/http/write';
import { useCloseScreen } from '@/core/links/navigation';
import { useActionIds } from '@/features/work/action-ids.data';
import { invalidateWork } from '@/features/work/refresh.data';
import { refreshAfter } from '@/features/work/refusals';
import type { RecurrenceDraft } from '@/features/work/repetition/recurrence';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { patchCachedSchedule } from '../schedule.data';
import { changeBody, itemEnvelope, newItemBody, patchOf, type ScheduleFields } from './schedule-body';

// Each write gives what there is to say once it has gone through.

const itemPath = ({ id }: ScheduleDto): string => `/schedules/${pathId(id)}`;

const Count = detail(z.int());
const Created = z.object({ created: Count, skipped: Count }).catch({});
const Changed = z.object({ revision: Count }).catch({});
const Cancelled = z.object({ cancelled: Count }).catch({});

async function create(item: ReturnType<typeof newItemBody>, actionId: string): Promise<string> {
  const { created = 1, skipped = 0 } = Created.parse(await api.post('/schedules', { actionId, ...item }));
  if (created <= 1) return t('日程已创建');
  if (!skipped) return t('已创建 {n} 个日程', { n: created });
  return t('已创建 {n} 个日程，跳过 {m} 个已存在的', { n: created, m: skipped });
}

async function change(client: QueryClient, item: ScheduleDto, fields: ScheduleFields, scope: RecurrenceScope) {
  const answer = Changed.parse(await api.patch(itemPath(item), changeBody(item, fields, scope)));
  patchCachedSchedule(client, item.id, patchOf(fields, answer.revision ?? item.revision + 1));
  return t('日程已更新');
}

async function remove(item: ScheduleDto, scope: RecurrenceScope): Promise<string> {
  const answer = Cancelled.parse(await api.post(`${itemPath(item)}/cancel`, itemEnvelope(item, scope)));
  const { cancelled = 1 } = answer;
  return cancelled > 1 ? t('已删除 {n} 个日程', { n: cancelled }) : t('日程已删除');
}

const refreshing = (client: QueryClient, write: Promise<string>) => refreshAfter(write, () => invalidateWork(client));

/** Takes an item out of the calendar, and as much of its series as is meant. */
export const removeItem = (client: QueryClient, item: ScheduleDto, scope: RecurrenceScope): Promise<string> =>
  refreshing(client, remove(item, scope));

/** Saves what a form holds, tells how it went, and closes the form once it is done. */
export function useSaveSchedule(onSaved: () => void) {
  const client = useQueryClient();
  const closeScreen = useCloseScreen();
  const { busy, press } = useOnePress();
  const actionIdFor = useActionIds();
  const save = (write: () => Promise<string>, failed: string) =>
    press(async () => {
      const saved = await writeAndTell(refreshing(client, write()), { failed });
      if (!saved) return;
      toast(saved.answer, 'success');
      onSaved();
      return closeScreen();
    });
  return {
    busy,
    create: (fields: ScheduleFields, repetition: RecurrenceDraft) => {
      const item = newItemBody(fields, repetition);
      return save(() => create(item, actionIdFor(item)), t('创建失败'));
    },
    change: (item: ScheduleDto, fields: ScheduleFields, scope: RecurrenceScope) =>
      save(() => change(client, item, fields, scope), t('保存失败')),
  };
}
