import { queryClient } from '@/core/query/query-client';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import { cardKeys } from './cache-keys';
import { invalidateWork, refreshWork, useWorkRealtime } from './refresh.data';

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
  await invalidateWork(queryClient);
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
