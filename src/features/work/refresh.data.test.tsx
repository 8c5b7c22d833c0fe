import { ApiError } from '@/core/http/client';
import { queryClient } from '@/core/query/query-client';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import { cardKeys } from './cache-keys';
import { refreshAfter, refreshAgenda, refreshWork, useWorkRealtime } from './refresh.data';

const KEYS = [
  ['schedule', 'june'],
  ['tasks', 'project', 'p'],
  ['pending'],
  cardKeys.approval('a'),
  ['meetings', 'm'],
  ['chat'],
];

beforeEach(() => {
  for (const key of KEYS) queryClient.setQueryData(key, []);
});

/** The first words of the keys that are to be fetched anew. */
const outdated = () => KEYS.filter((key) => queryClient.getQueryState(key)?.isInvalidated).map(([root]) => root);

test('a write to a task or an entry reaches less than one from a card', async () => {
  await refreshAgenda(queryClient);
  expect(outdated()).toEqual(['schedule', 'tasks', 'pending']);
  await refreshWork(queryClient);
  expect(outdated()).toEqual(['schedule', 'tasks', 'pending', 'cards', 'meetings']);
});

test.each([
  ['meeting', ['schedule']],
  ['approval', ['schedule']],
  ['task_request', ['tasks']],
  ['project', []],
] as const)('news of a %s outdates %j', async (objectType, roots) => {
  renderAppHook(useWorkRealtime);
  await hear({ type: 'work.object.updated', objectType, objectId: 'x' });
  expect(outdated()).toEqual(roots);
});

test.each([
  ['went through', null, 1],
  ['came too late', new ApiError('REVISION_CONFLICT', '', 409), 1],
  ['met an ended object', new ApiError('TERMINAL_STATE', '', 409), 1],
  ['isn’t for this person any more', new ApiError('FORBIDDEN', '', 403), 1],
  ['was refused for what it said', new ApiError('VALIDATION_FAILED', '', 400), 0],
  ['got no answer', new ApiError('NETWORK', '', 0), 1],
])('what is shown of work is fetched anew after a write that %s', async (_, refusal, times) => {
  const refresh = jest.fn();
  await refreshAfter(refusal ? Promise.reject(refusal) : Promise.resolve(), refresh).catch(() => {});
  expect(refresh).toHaveBeenCalledTimes(times);
});
