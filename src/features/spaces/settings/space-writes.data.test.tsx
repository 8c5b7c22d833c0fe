import { act } from '@testing-library/react-native';
import type { ProjectDetail } from '@/contracts/spaces';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { projectKeys } from '@/features/space-kit/spaces.data';
import { useSpaceWrites } from './space-writes.data';

jest.mock('expo-router', () => ({}));

test('an edit that follows at once leaves the one before it as it was', async () => {
  const space = { id: 'a', name: '官网改版', description: null, plannedEndAt: null, ownerEmployeeId: 'song' };
  queryClient.setQueryData(projectKeys.detail('a'), space);
  const calls = fakeSite({ 'POST /projects/a': { body: null } });
  const { result } = renderAppHook(() => useSpaceWrites(space as ProjectDetail));
  await act(() =>
    Promise.all([result.current.edit({ name: '新官网' }), result.current.edit({ ownerEmployeeId: 'lin' })]),
  );
  expect(calls.map(({ body }) => body)).toEqual([
    { name: '新官网', ownerEmployeeId: 'song' },
    { name: '新官网', ownerEmployeeId: 'lin' },
  ]);
});
