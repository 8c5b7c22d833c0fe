import { act, fireEvent, screen } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { task, taskRequest } from '@/contracts/tasks.fixture';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { AppProviders } from '@/core/render-app.fixture';
import { ObjectDetail } from './object-detail';

const sheet = { presentation: 'formSheet', headerShown: true } as const;

test('a request gives way to its task in the same sheet, which still leads back to the message', async () => {
  fakeSite({
    'GET /tasks/requests/r1': { body: taskRequest({ status: 'accepted', taskId: 't1' }) },
    'GET /tasks/t1': { body: task({ title: '画高保真原型' }) },
  });
  const routes = {
    _layout: () => (
      <Stack>
        <Stack.Screen name="objects/[type]/[id]" options={sheet} />
      </Stack>
    ),
    index: () => null,
    'objects/[type]/[id]': ObjectDetail,
  };
  renderRouter(routes, { wrapper: AppProviders });
  await act(async () => router.push('/objects/task_request/r1?m=1&c=2'));
  fireEvent.press(await screen.findByRole('button', { name: '查看任务' }));
  expect(await screen.findByText('画高保真原型')).toBeTruthy();
  expect(screen.queryByText('画原型')).toBeNull();
  expect(screen.getByRole('button', { name: '在对话中定位' })).toBeTruthy();
});
