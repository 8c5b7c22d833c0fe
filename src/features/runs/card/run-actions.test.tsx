import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { useToast } from '@/ui/toast';
import { cardOf } from '../run.fixture';
import { RetryChip, RunActions } from './run-actions';

test('what fails again at once can be tried again', async () => {
  const calls = fakeSite({ 'POST /runs/run/retry': {} });
  renderApp(<RetryChip runId="run" onChanged={async () => {}} />);
  for (const count of [1, 2]) {
    fireEvent.press(screen.getByRole('button', { name: '重试' }));
    await waitFor(() => expect(routesOf(calls)).toHaveLength(count));
    await waitFor(() => expect(screen.getByRole('button', { name: '重试' })).toBeEnabled());
  }
});

test.each([
  ['has them at work', '文档写作专家', '已改派'],
  ['goes on as before', '数据分析专家', '网络连接失败，请检查网络后重试'],
])('work given to somebody else without an answer: the site %s', async (_, digitalEmployeeName, said) => {
  useToast.getState().hide();
  const calls = fakeSite({
    'GET /runs/run': { body: cardOf({ digitalEmployeeName }) },
    'GET /runs/run/alternatives': {
      body: [{ kind: 'worker', name: '文档写作专家', digitalEmployeeId: 'writer', pinnedSkillName: null }],
    },
    'POST /runs/run/reassign': 'offline',
  });
  renderApp(<RunActions runId="run" withdrawable={false} assistantName="小晓" worker="数据分析专家" />);
  fireEvent.press(await screen.findByRole('button', { name: '换成 文档写作专家' }));
  await waitFor(() => expect(useToast.getState().message).toBe(said));
  // Sent again it would begin anew.
  expect(routesOf(calls).filter((route) => route.startsWith('POST'))).toHaveLength(1);
});
