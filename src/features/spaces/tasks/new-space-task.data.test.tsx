import { act, waitFor } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { projectKeys } from '@/features/space-kit/spaces.data';
import { useSpaceTask } from './new-space-task.data';

test('nobody takes the place of who was chosen, also once they have left the space, or the form was left', async () => {
  const members = ['lin', 'chen'].map((employeeId) => ({ employeeId, name: employeeId }));
  fakeSite({ 'GET /projects/p/members': () => ({ body: members }) });
  const { result, unmount } = renderAppHook(() => useSpaceTask('p'));
  await waitFor(() => expect(result.current.task.assigneeId).toBe('lin'));
  act(() => result.current.change({ assigneeId: 'chen' }));
  members.pop();
  await act(() => queryClient.invalidateQueries({ queryKey: projectKeys.members('p') }));
  await waitFor(() => expect(result.current.gone.assignee).toBe(true));
  unmount();
  const again = renderAppHook(() => useSpaceTask('p')).result;
  expect(again.current.task.assigneeId).toBe('chen');
});
