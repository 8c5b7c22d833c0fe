import { waitFor } from '@testing-library/react-native';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import { useProject, useProjectRealtime, useProjects, useProjectsRealtime } from './spaces.data';

const told = (objectType: string, objectId: string) =>
  hear({ type: 'work.object.updated', objectType, objectId } as Parameters<typeof hear>[0]);

test('the list of spaces follows the news of tasks, of many at once', async () => {
  const calls = fakeSite({ 'GET /projects?status=active': { body: [] } });
  renderAppHook(() => {
    useProjectsRealtime();
    return useProjects('active');
  });
  await waitFor(() => expect(calls).toHaveLength(1));
  for (const id of ['a', 'b', 'c']) await told('task', id);
  await waitFor(() => expect(calls).toHaveLength(2));
});

test('what is read first of a new space shows, though the space tells of itself again and again', async () => {
  let answer = () => {};
  const answered = new Promise<void>((done) => {
    answer = done;
  });
  const space = { id: 's', name: '年度审计', status: 'active', createdAt: '2027-01-02T09:00:00Z' };
  const calls = fakeSite({ 'GET /projects/s': () => answered.then(() => ({ body: space })) });
  const { result } = renderAppHook(() => {
    useProjectRealtime('s');
    return useProject('s');
  });
  for (let time = 0; time < 3; time += 1) await told('project', 's');
  expect(routesOf(calls)).toEqual(['GET /projects/s']);
  answer();
  await waitFor(() => expect(result.current.data).toMatchObject({ name: '年度审计' }));
});
