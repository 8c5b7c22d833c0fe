import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ServerEvent } from '@/contracts/realtime';
import { queryClient } from '@/core/query/query-client';
import { getSocket } from '@/core/socket/socket';
import { cardKeys } from './cache-keys';
import { invalidateWork, refreshWork, useWorkRealtime } from './refresh.data';

const KEYS = [
  ['schedule', 'june'],
  ['tasks', 'project', 'p'],
  ['pending'],
  cardKeys.task('t'),
  ['meetings', 'm'],
  ['chat'],
];

beforeEach(() => {
  for (const key of KEYS) queryClient.setQueryData(key, []);
});
afterEach(() => queryClient.clear());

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
] as const)('news of a %s outdates %j', (objectType, roots) => {
  renderHook(useWorkRealtime, {
    wrapper: ({ children }) => <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>,
  });
  const event: ServerEvent = { type: 'work.object.updated', objectType, objectId: 'x' };
  act(() => {
    for (const listener of getSocket().listeners('event')) listener(event);
  });
  expect(outdated()).toEqual(roots);
});
