import { z } from 'zod';
import { detail } from '@/contracts/detail';
import { api } from '@/core/http/client';
import { newActionId } from '@/core/write/action-id';
import { type LostTry, makeOnce } from '@/core/write/make-once';
import { madeEntries } from '@/features/work/days/made-entries';
import { isEditable } from '@/features/work/days/schedule-items';
import { t } from '@/i18n/locale';
import { findSchedule } from '../schedule.data';
import { itemEnvelope, itemPath, type NewItem } from './schedule-body';

const Count = detail(z.int());
/** Of a series, the site names the first entry that it has made, without its revision. */
const Created = z
  .object({
    id: z.string().catch(''),
    revision: Count,
    seriesId: detail(z.string()),
    created: Count,
    skipped: Count,
  })
  .catch({ id: '' });
type Created = z.infer<typeof Created>;

const make = async (item: NewItem, actionId: string): Promise<Created> =>
  Created.parse(await api.post('/schedules', { actionId, ...item }));

/** Its revision is left out, as what is found may be changed yet. */
async function findMade(item: NewItem, since: number): Promise<Created | null> {
  const made = (await madeEntries(item, since)).find(isEditable);
  return made ? { id: made.id, seriesId: made.seriesId ?? undefined } : null;
}

/** Makes the entry of an earlier try what is wanted now. A series is made anew, as its entries may fall on other days. */
async function changeMade(id: string, { recurrence }: NewItem, wanted: NewItem): Promise<boolean> {
  const made = await findSchedule(id);
  // Perhaps it was called off by a try before this one, whose answer was lost, too.
  if (made?.status !== 'active') return false;
  if (recurrence || wanted.recurrence) {
    await api.post(`${itemPath(made)}/cancel`, itemEnvelope(newActionId(), made, 'all'));
    return false;
  }
  const { revision: expectedRevision } = made;
  await api.patch(itemPath(made), { actionId: newActionId(), expectedRevision, ...wanted });
  return true;
}

export function createdText({ created = 1, skipped = 0 }: Created): string {
  if (created <= 1) return t('日程已创建');
  if (!skipped) return t('已创建 {n} 个日程', { n: created });
  return t('已创建 {n} 个日程，跳过 {m} 个已存在的', { n: created, m: skipped });
}

export type LostEntry = LostTry<NewItem, Created>;

/** Puts an entry, or a series of them, into the calendar. */
export const makeEntry = (lost: LostEntry, item: NewItem): Promise<Created> =>
  makeOnce(lost, item, { make, newName: newActionId, find: findMade, change: changeMade });
