import { waitFor } from '@testing-library/react-native';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import { projectKeys, useProject, useProjectRealtime } from './spaces.data';

const space = {
  id: 'a',
  description: null,
  brief: null,
  status: 'active',
  plannedEndAt: null,
  coverSeed: 0,
  myRole: 'member',
  ownerEmployeeId: 'song',
  ownerName: '宋雨桐',
  isOwner: false,
  conversationId: null,
  manager: null,
  memberCount: 1,
  taskCount: 0,
  progressPercent: 0,
  createdAt: '2027-03-01T09:00:00Z',
};

const KEYS = {
  lists: projectKeys.list('active'),
  detail: projectKeys.detail('a'),
  members: projectKeys.members('a'),
  stages: projectKeys.stages('a'),
  tasks: projectKeys.tasks('a'),
  other: projectKeys.detail('b'),
};

test.each([
  ['project', 'a', ['lists', 'detail', 'members', 'stages', 'tasks']],
  ['project', 'b', []],
  ['task', 'any', ['detail', 'stages', 'tasks']],
] as const)('news of the %s %s outdates no more of a space than %j', async (objectType, objectId, outdated) => {
  for (const key of Object.values(KEYS)) queryClient.setQueryData(key, []);
  renderAppHook(() => useProjectRealtime('a'));
  await hear({ type: 'work.object.updated', objectType, objectId });
  const isOutdated = (key: readonly unknown[]) => queryClient.getQueryState(key)?.isInvalidated;
  expect(Object.entries(KEYS).flatMap(([name, key]) => (isOutdated(key) ? name : []))).toEqual(outdated);
});

test('what happens while a space is first asked for shows all the same', async () => {
  let name = '旧';
  let answer = () => {};
  const before = new Promise<void>((resolve) => {
    answer = resolve;
  });
  fakeSite({
    'GET /projects/a': async () => {
      const body = { ...space, name };
      if (name === '旧') await before;
      return { body };
    },
  });
  const { result } = renderAppHook(() => {
    useProjectRealtime('a');
    return useProject('a').data?.name;
  });
  await waitFor(() => expect(queryClient.isFetching()).toBe(1));
  name = '新';
  await hear({ type: 'work.object.updated', objectType: 'project', objectId: 'a' });
  answer();
  await waitFor(() => expect(result.current).toBe('新'));
});

test('a space that is gone is asked for once', async () => {
  const calls = fakeSite({ 'GET /projects/a': { status: 403 } });
  const { result } = renderAppHook(() => useProject('a'));
  await waitFor(() => expect(result.current.isError).toBe(true));
  expect(routesOf(calls)).toEqual(['GET /projects/a']);
});

test('many tasks that tell of themselves at once cost few looks, of which the last one sees them all', async () => {
  let taskCount = 0;
  const calls = fakeSite({ 'GET /projects/a': () => ({ body: { ...space, name: '', taskCount } }) });
  const { result } = renderAppHook(() => {
    useProjectRealtime('a');
    return useProject('a').data?.taskCount;
  });
  await waitFor(() => expect(result.current).toBe(0));
  calls.length = 0;
  for (taskCount = 1; taskCount < 20; taskCount++)
    await hear({ type: 'work.object.updated', objectType: 'task', objectId: String(taskCount) });
  await waitFor(() => expect(result.current).toBe(20));
  expect(calls.length).toBeLessThan(6);
});
