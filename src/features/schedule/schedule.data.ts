import {
  notifyManager,
  type Query,
  type QueryClient,
  queryOptions,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query';
import { useCallback, useState, useSyncExternalStore } from 'react';
import { listOf } from '@/contracts/list-of';
import { ScheduleDto } from '@/contracts/schedules';
import { api } from '@/core/http/client';
import { shareById } from '@/core/query/share-by-id';
import { withStandIn } from '@/core/query/stand-in';
import { useDebounced } from '@/core/query/use-debounced';
import { urlPart } from '@/core/url-part';
import { SCHEDULE_ROOT, scheduleKeys } from '@/features/work/cache-keys';
import { addDays, endOfDay, type Range, startOfDay, type Window } from '@/features/work/days/calendar';
import { findInLists } from '@/features/work/days/schedule-items';
import { useWorkRealtime } from '@/features/work/refresh.data';

const DAY_MS = 86_400_000;
/** How far around today an item is looked for that no list holds, in days. */
const SEARCHED_SPANS = [31, 366];
const CONFLICT_PAUSE_MS = 400;

const Items = listOf(ScheduleDto);

async function fetchItems(path: string, query: Record<string, string>): Promise<ScheduleDto[]> {
  const pairs = Object.entries(query).map(([name, value]) => `${name}=${urlPart(value)}`);
  return api.get(`${path}?${pairs.join('&')}`, () => Items);
}

/** The calendar begins with the week that holds today, of which the days beside it are read, too. */
function isThisWeek(from: string, to: string): boolean {
  const [start, end, now] = [Date.parse(from), Date.parse(to), Date.now()];
  return start <= now && now <= end && end - start < 10 * DAY_MS;
}

const rangeQuery = (from: string, to: string) =>
  queryOptions({
    queryKey: scheduleKeys.range(from, to),
    queryFn: () => fetchItems('/schedules', { from, to }),
    structuralSharing: shareById,
    meta: { neededUntil: isThisWeek(from, to) ? Date.parse(to) : 0 },
  });

const listsOf = (client: QueryClient) =>
  client.getQueryCache().findAll({ queryKey: scheduleKeys.rangeRoot }) as Query<ScheduleDto[]>[];

/** The list that was fetched last of those that hold a whole day. */
function listOfDay(client: QueryClient, day: Date): ScheduleDto[] | undefined {
  const [start, end] = [startOfDay(day).toISOString(), endOfDay(day).toISOString()];
  const holdsDay = ({ queryKey, state }: Query<ScheduleDto[]>) => {
    const [, , from = '', to = ''] = queryKey as string[];
    return state.data !== undefined && from <= start && end <= to;
  };
  const [latest] = listsOf(client)
    .filter(holdsDay)
    .sort((a, b) => b.state.dataUpdatedAt - a.state.dataUpdatedAt);
  return latest?.state.data;
}

/**
 * What stands in the calendar. Until a period has come, another one's list tells of the chosen day, if it holds that. Whole
 * days are asked for a day earlier and later: in another zone than the enterprise's they are entered with hours of the next
 * ones.
 */
export function useScheduleRange({ from, to }: Range, day: Date) {
  const client = useQueryClient();
  const query = useQuery(rangeQuery(addDays(from, -1).toISOString(), addDays(to, 1).toISOString()));
  return withStandIn(query, () => listOfDay(client, day));
}

/** The list that has an item, the one that was fetched last if several do. */
function listWith(client: QueryClient, id: string) {
  const lists = listsOf(client);
  const item = findInLists(
    lists.map(({ state }) => ({ data: state.data, updatedAt: state.dataUpdatedAt })),
    id,
  );
  return (item && lists.find(({ state }) => state.data?.includes(item))) ?? null;
}

/** An item out of the lists, which is kept as current as if its list were on screen. */
export function useCachedSchedule(id: string): ScheduleDto | undefined {
  const client = useQueryClient();
  const subscribe = useCallback(
    (onChange: () => void) => {
      const tell = notifyManager.batchCalls(onChange);
      // A chat's entry changes with every piece of a reply that is being written.
      return client.getQueryCache().subscribe(({ query }) => query.queryKey[0] === SCHEDULE_ROOT && tell());
    },
    [client],
  );
  const list = useSyncExternalStore(subscribe, () => listWith(client, id));
  const [, , from = '', to = ''] = (list?.queryKey ?? []) as string[];
  const { data } = useQuery({ ...rangeQuery(from, to), enabled: list !== null });
  return data?.find((item) => item.id === id);
}

function itemsAround(days: number): Promise<ScheduleDto[]> {
  const now = Date.now();
  const [from, to] = [-days, days].map((count) => new Date(now + count * DAY_MS).toISOString());
  return fetchItems('/schedules', { from: from!, to: to! });
}

/** Null when the item isn't there: an answer, which is kept like any other. */
export async function findSchedule(id: string): Promise<ScheduleDto | null> {
  for (const days of SEARCHED_SPANS) {
    const item = (await itemsAround(days)).find((one) => one.id === id);
    if (item) return item;
  }
  return null;
}

/** The earliest of such items that hasn't been cancelled. */
export async function findFirst(isMeant: (item: ScheduleDto) => boolean): Promise<ScheduleDto | undefined> {
  const items = await itemsAround(Math.max(...SEARCHED_SPANS));
  const left = items.filter((item) => item.status === 'active' && isMeant(item));
  return left.sort((a, b) => Date.parse(a.startAt) - Date.parse(b.startAt))[0];
}

/** One item as it is now, wherever it stands. Once it has shown, only the site's word that it is gone takes it away. */
export function useScheduleItem(id: string) {
  useWorkRealtime();
  const cached = useCachedSchedule(id);
  const search = useQuery({
    queryKey: scheduleKeys.focus(id),
    queryFn: () => findSchedule(id),
    enabled: id !== '' && !cached,
  });
  const found = cached ?? search.data;
  const [known, setKnown] = useState(found);
  if (found !== undefined && found !== known) setKnown(found);
  const item = found === undefined ? known : found;
  return {
    item: item ?? null,
    missing: item === null,
    search,
  };
}

/** What else there is at a time: asked for at once, and then whenever the time has come to rest. */
export function useConflicts({ start, end }: Window, excludeId?: string): readonly ScheduleDto[] {
  const [startAt = '', endAt = ''] = useDebounced(
    `${start.toISOString()} ${end.toISOString()}`,
    CONFLICT_PAUSE_MS,
  ).split(' ');
  const { data } = useQuery({
    queryKey: scheduleKeys.conflicts(startAt, endAt, excludeId),
    queryFn: () => fetchItems('/schedules/conflicts', { startAt, endAt, ...(excludeId && { excludeId }) }),
    enabled: endAt > startAt,
    staleTime: 10_000,
    retry: false,
    meta: { persist: false },
  });
  return data ?? [];
}
