import { act } from '@testing-library/react-native';
import type { ProjectDetail, ProjectManagerDto } from '@/contracts/spaces';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { useProject } from '@/features/space-kit/spaces.data';
import { useToast } from '@/ui';
import { useSpaceWrites } from './space-writes.data';

jest.mock('@/core/links/close-screen');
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

test('an edit stands beside that of a colleague who saved at the same moment, and didn’t know of it', async () => {
  jest.useFakeTimers();
  let stored = { ...space, name: '官网' };
  fakeSite({
    'GET /projects/a': () => ({ body: stored }),
    'POST /projects/a': ({ body }) => {
      stored = { ...stored, ...(body as object) };
      return { status: 204 };
    },
  });
  const { result } = renderAppHook(() => useSpaceWrites(stored));
  await act(() => result.current.edit({ name: '新官网' }));
  stored = { ...stored, name: '官网', description: '同事写的' };
  await act(() => jest.advanceTimersByTimeAsync(4000));
  expect(stored).toMatchObject({ name: '新官网', description: '同事写的' });

  // Their own second thought is none of that.
  await act(() => result.current.edit({ name: '首页' }));
  await act(() => result.current.edit({ name: '新官网' }));
  await act(() => jest.advanceTimersByTimeAsync(4000));
  expect(stored.name).toBe('新官网');

  // Nor is what a colleague has done while the app slept behind others, and its timers with it.
  await act(() => result.current.edit({ name: '活动页' }));
  stored = { ...stored, name: '新官网' };
  jest.setSystemTime(Date.now() + 3_600_000);
  await act(() => jest.advanceTimersByTimeAsync(4000));
  expect(stored.name).toBe('新官网');
  jest.useRealTimers();
});

const manager: ProjectManagerDto = {
  ...{ enabled: true, status: 'active', busy: false, instructions: null, reviewPolicy: 'manager' },
  ...{ name: '项目经理 AI', digitalEmployeeId: null, lastTurnAt: null },
};

test('switches of the manager stand as they were pressed until the site refuses them', async () => {
  let refuse = () => {};
  const answer = new Promise<{ status: number }>((done) => {
    refuse = () => done({ status: 403 });
  });
  fakeSite({ 'POST /projects/a/manager': () => answer });
  const { result } = renderAppHook(() => useSpaceWrites({ ...space, manager }));
  let steering: Promise<void>[] = [];
  act(() => {
    steering = [result.current.steer({ status: 'paused' }), result.current.steer({ reviewPolicy: 'human' })];
  });
  expect(result.current.manager).toEqual({ ...manager, status: 'paused', reviewPolicy: 'human' });
  refuse();
  await act(() => Promise.all(steering));
  expect(result.current.manager).toEqual(manager);
});

test('a switch that is pressed on and off again ends, and shows, as it was pressed last', async () => {
  let stored: object = { ...space, manager };
  fakeSite({
    'GET /projects/a': () => ({ body: stored }),
    'POST /projects/a/manager': async ({ body }) => {
      const { status } = body as { status: string };
      // The first one takes longer than the second.
      await new Promise((done) => setTimeout(done, status === 'paused' ? 60 : 5));
      stored = { ...space, manager: { ...manager, status } };
      return { status: 204 };
    },
  });
  const shown: unknown[] = [];
  const { result } = renderAppHook(() => {
    const writes = useSpaceWrites(useProject('a').data ?? { ...space, manager });
    shown.push(writes.manager.status);
    return writes;
  });
  const steering: Promise<void>[] = [];
  for (const status of ['paused', 'active'] as const) act(() => void steering.push(result.current.steer({ status })));
  await act(() => Promise.all(steering));
  expect(stored).toMatchObject({ manager: { status: 'active' } });
  expect(shown.filter((status, at) => status !== shown[at - 1])).toEqual(['active', 'paused', 'active']);
});

test.each(['description', 'instructions'] as const)(
  'one person’s %s of a space is not replaced by somebody who has not seen it',
  async (field) => {
    const stored = { ...space, description: '同事写的', manager: { ...manager, instructions: '同事写的' } };
    const calls = fakeSite({
      'GET /projects/a': { body: stored },
      'POST /projects/a': {},
      'POST /projects/a/manager': {},
    });
    const { result } = renderAppHook(() => useSpaceWrites(space));
    const { rewrite, instruct } = result.current;
    const save = (...known: string[]) =>
      act(async () => (field === 'description' ? rewrite(field, '我写的', known) : instruct('我写的', known)));
    const posts = () => calls.filter(({ route }) => route.startsWith('POST')).length;
    await save('很久以前的');
    expect([posts(), useToast.getState().message]).toEqual([0, '内容已被其他人修改，请查看最新内容后重试']);
    await save('很久以前的', '同事写的');
    expect(posts()).toBe(1);
  },
);
