import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { taskRequest } from '@/contracts/tasks.fixture';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderApp } from '@/core/render-app.fixture';
import { sessionKey } from '@/core/session/session';
import { taskKeys } from '../tasks.data';
import { TaskRequestDetail } from './request-detail';

jest.mock('expo-router', () => ({ router: {}, useNavigation: () => ({}) }));
jest.mock('@/platform/id', () => ({ newId: () => crypto.randomUUID() }));

test('a request that was accepted offers that no longer, though it can’t be read again', async () => {
  queryClient.setQueryData(sessionKey, { employeeId: 'chen' });
  queryClient.setQueryData(taskKeys.request('r1'), taskRequest());
  const accepted = taskRequest({ status: 'accepted', revision: 2, taskId: 't1' });
  fakeSite({ 'GET /tasks/requests/r1': 'offline', 'POST /tasks/requests/r1/actions': { body: accepted } });
  renderApp(<TaskRequestDetail id="r1" />);
  fireEvent.press(screen.getByRole('button', { name: '接受' }));
  await waitFor(() => expect(screen.getByRole('button', { name: '查看任务' })).toBeTruthy());
  expect(screen.queryByRole('button', { name: '接受' })).toBeNull();
});
