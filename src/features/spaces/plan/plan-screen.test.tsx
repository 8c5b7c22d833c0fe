import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderApp } from '@/core/render-app.fixture';
import { projectKeys } from '@/features/space-kit/spaces.data';
import { SpacePlanScreen } from './plan-screen';

jest.mock('expo-router', () => ({ Stack: { Screen: () => null }, useFocusEffect: () => {} }));

test('of a stage with many tasks only those near the screen are drawn', async () => {
  const tasks = Array.from({ length: 600 }, (_, index) => {
    const more = { ownerName: '林晓雯', executorName: null, plannedEndAt: null, humanReview: false, repeat: null };
    return { id: String(index), title: `任务 ${index + 1}`, status: 'in_progress', ...more };
  });
  const stage = { id: 'one', position: 0, name: '准备', goal: null, gate: 'none', status: 'active', tasks, series: [] };
  queryClient.setQueryData(projectKeys.detail('a'), { id: 'a', status: 'active', manager: null, myRole: 'member' });
  queryClient.setQueryData(projectKeys.stages('a'), [{ ...stage, startedAt: null, completedAt: null }]);
  queryClient.setQueryData(projectKeys.plans('a'), []);
  renderApp(<SpacePlanScreen id="a" />);
  expect(await screen.findByText('任务 1')).toBeTruthy();
  expect(screen.getAllByText(/^任务 \d+$/).length).toBeLessThan(50);
});

test('another try reads all that failed', async () => {
  let isUp = false;
  const read = () => (isUp ? { body: [] } : { status: 409 });
  fakeSite({ 'GET /projects/a/stages': read, 'GET /projects/a/plans': read });
  queryClient.setQueryData(projectKeys.detail('a'), { id: 'a', status: 'active', manager: null, myRole: 'member' });
  renderApp(<SpacePlanScreen id="a" />);
  const again = await screen.findByRole('button', { name: '重试' });
  isUp = true;
  fireEvent.press(again);
  await waitFor(() => expect(screen.getByText(/^还没有计划/)).toBeTruthy());
});
