import { listOf } from '@/contracts/list-of';
import { ScheduleDto } from '@/contracts/schedules';
import { api } from '@/core/http/client';
import { isDatedSince } from '@/core/site/site-clock';
import { urlPart } from '@/core/url-part';

const Items = listOf(ScheduleDto);

type Asked = { title: string; startAt: string; endAt: string };

/** What has come into the calendar since, as it was asked for: so shows what a try without an answer has made. */
export async function madeEntries({ title, startAt, endAt }: Asked, since: number): Promise<ScheduleDto[]> {
  const items = await api.get(`/schedules?from=${urlPart(startAt)}&to=${urlPart(endAt)}`, () => Items);
  return items.filter(
    (item) =>
      // What was called off is no longer what came of it.
      item.status === 'active' &&
      item.title === title.trim() &&
      Date.parse(item.startAt) === Date.parse(startAt) &&
      isDatedSince(item.createdAt, since),
  );
}
