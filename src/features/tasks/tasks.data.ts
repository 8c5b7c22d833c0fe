import { keepPreviousData, type QueryClient, queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { listOf } from '@/contracts/list-of';
import { TaskDetailDto, TaskDto, TaskRequestDto } from '@/contracts/tasks';
import { api, pathId, request } from '@/core/http/client';
import { ifThere } from '@/core/http/failures';
import { markOutdated } from '@/core/query/fetch-anew';
import { shareById } from '@/core/query/share-by-id';
import { withStandIn } from '@/core/query/stand-in';
import { ALWAYS } from '@/core/query/stored-cache';
import { firstOf } from '@/core/query/stored-part';
import { useSession } from '@/core/session/session';
import { makeSo } from '@/core/write/make-so';
import { TASKS_ROOT } from '@/features/work/cache-keys';
import { isRequestOver, needsMe } from './request/request-rules';
import { type ListQuery, rowsForTab, toQueryString } from './task-rules';

const DAY_MS = 86_400_000;

export const taskKeys = {
  lists: [TASKS_ROOT, 'list'] as const,
  list: (query: ListQuery) => [TASKS_ROOT, 'list', query] as const,
  detail: (id: string) => [TASKS_ROOT, 'detail', id] as const,
  requests: [TASKS_ROOT, 'requests'] as const,
  request: (id: string) => [TASKS_ROOT, 'request', id] as const,
};

export const taskPath = (id: string): string => `/tasks/${pathId(id)}`;
export const requestPath = (id: string): string => `/tasks/requests/${pathId(id)}`;

const Tasks = listOf(TaskDto);
const Requests = listOf(TaskRequestDto);

export const readTasks = (query: ListQuery): Promise<TaskDto[]> =>
  api.get(`/tasks?${toQueryString(query)}`, () => Tasks);
export const readTask = async (id: string): Promise<TaskDetailDto> => api.get(taskPath(id), () => TaskDetailDto);
/** Only what is over can be deleted. */
export const deleteTask = (id: string): Promise<unknown> =>
  makeSo(
    () => request('DELETE', taskPath(id)),
    async () => (await ifThere(readTask(id))) === null,
  );

export const readRequests = (): Promise<TaskRequestDto[]> => api.get('/tasks/requests', () => Requests);
export const readRequest = async (id: string): Promise<TaskRequestDto> =>
  api.get(requestPath(id), () => TaskRequestDto);

/** What the tab of a list shows of it. Of what is searched, each tab says how much it has. */
const shownOf = ({ relation, keyword }: ListQuery, tasks: TaskDto[]): TaskDto[] =>
  keyword ? tasks : rowsForTab(tasks, relation === 'all' ? 'ended' : relation);

/** The next start shows the state that was chosen last, for which those looked through before give way. */
function neededUntil({ relation, status, keyword }: ListQuery): number {
  if (relation === 'all' || keyword) return 0;
  return status ? Date.now() + DAY_MS : ALWAYS;
}

/** Until the tasks for another query have come, those before stay. */
export const useTaskList = (query: ListQuery, enabled = true) =>
  useQuery({
    queryKey: taskKeys.list(query),
    queryFn: () => readTasks(query),
    enabled,
    structuralSharing: shareById,
    placeholderData: keepPreviousData,
    meta: {
      toStore: (tasks) => firstOf(shownOf(query, tasks as TaskDto[])),
      neededUntil: neededUntil(query),
    },
  });

/** Shows a new task of one's own at once. */
export function addCachedTask(client: QueryClient, made: Partial<TaskDto> & { id: string }): void {
  const task = TaskDto.parse({ status: 'in_progress', relation: 'assigned_to_me', ...made });
  client.setQueryData<TaskDto[]>(
    taskKeys.list({ relation: 'assigned_to_me' }),
    (list) => list && [task, ...list.filter(({ id }) => id !== task.id)],
  );
  markOutdated(client, { queryKey: taskKeys.lists });
}

/** Takes a task out of every list before the site has answered with its own. */
export const dropCachedTask = (client: QueryClient, id: string): void =>
  void client.setQueriesData<TaskDto[]>({ queryKey: taskKeys.lists }, (list) => list?.filter((task) => task.id !== id));

export const taskQuery = (id: string) =>
  queryOptions({
    queryKey: taskKeys.detail(id),
    queryFn: () => readTask(id),
  });

/** Until a task itself has come, what a list says of it shows: no files, no history, and nothing to do about it. */
export function useTask(id: string) {
  const client = useQueryClient();
  const findListed = () => {
    const lists = client.getQueriesData<TaskDto[]>({ queryKey: taskKeys.lists });
    const listed = lists.flatMap(([, list]) => list ?? []).find((task) => task.id === id);
    return listed && TaskDetailDto.parse(listed);
  };
  return withStandIn(useQuery(taskQuery(id)), findListed);
}

/** What the person was asked for, and asked others for. */
export const useTaskRequests = () =>
  useQuery({
    queryKey: taskKeys.requests,
    queryFn: readRequests,
    structuralSharing: shareById,
    meta: {
      toStore: (requests) => firstOf(requests as TaskRequestDto[], ({ status }) => !isRequestOver(status)),
      neededUntil: ALWAYS,
    },
  });

export const requestQuery = (id: string) =>
  queryOptions({
    queryKey: taskKeys.request(id),
    queryFn: () => readRequest(id),
  });

/** The list has all of it, too. */
export function useTaskRequest(id: string) {
  const client = useQueryClient();
  const findListed = () => client.getQueryData<TaskRequestDto[]>(taskKeys.requests)?.find((one) => one.id === id);
  return withStandIn(useQuery(requestQuery(id)), findListed);
}

/** How many requests wait for the person. */
export function useWaitingCount(): number {
  const { data: session } = useSession();
  const { data: requests } = useTaskRequests();
  return requests?.filter((request) => needsMe(request, session?.employeeId)).length ?? 0;
}
