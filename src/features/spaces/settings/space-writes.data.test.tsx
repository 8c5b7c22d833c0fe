import { act } from '@testing-library/react-native';
import type { ProjectDetail } from '@/contracts/spaces';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { projectKeys } from '@/features/space-kit/spaces.data';
import { useSpaceWrites } from './space-writes.data';

jest.mock('expo-router', () => ({}));

const space: ProjectDetail = {
  ...{ id: 'a', name: '官网改版', description: null, brief: null, status: 'active', plannedEndAt: null, coverSeed: 0 },
  ...{ myRole: 'admin', ownerEmployeeId: 'song', ownerName: '宋雨桐', isOwner: true, conversationId: null },
  ...{ manager: null, memberCount: 2, taskCount: 0, progressPercent: 0, createdAt: '2026-06-01T01:00:00Z' },
};

test('an edit undoes neither the one before it nor a colleague’s', async () => {
  let stored = { ...space, description: '同事写的' };
  const calls = fakeSite({
    'GET /projects/a': () => ({ body: stored }),
    'POST /projects/a': ({ body }) => {
      stored = { ...stored, ...(body as object) };
      return { status: 204 };
    },
  });
  const { result } = renderAppHook(() => useSpaceWrites(space));
  await act(() =>
    Promise.all([result.current.edit({ name: '新官网' }), result.current.edit({ ownerEmployeeId: 'lin' })]),
  );
  const sent = calls.filter(({ route }) => route === 'POST /projects/a').map(({ body }) => body);
  expect(sent).toEqual([
    { name: '新官网', description: '同事写的', ownerEmployeeId: 'song' },
    { name: '新官网', description: '同事写的', ownerEmployeeId: 'lin' },
  ]);
});

test('switches of the manager stand as they were pressed until the site refuses them', async () => {
  const manager = {
    enabled: true,
    status: 'active',
    busy: false,
    instructions: null,
    reviewPolicy: 'manager',
  } as const;
  queryClient.setQueryData(projectKeys.detail('a'), { ...space, manager });
  const shown = () => queryClient.getQueryData<ProjectDetail>(projectKeys.detail('a'))!;
  let refuse = () => {};
  const answer = new Promise<{ status: number }>((done) => {
    refuse = () => done({ status: 403 });
  });
  fakeSite({ 'POST /projects/a/manager': () => answer });
  const { result, rerender } = renderAppHook(useSpaceWrites, shown());
  const steering = [result.current.steer({ status: 'paused' })];
  rerender(shown());
  steering.push(result.current.steer({ reviewPolicy: 'human' }));
  expect(shown().manager).toEqual({ ...manager, status: 'paused', reviewPolicy: 'human' });
  refuse();
  await act(() => Promise.all(steering));
  expect(shown().manager).toEqual(manager);
});
