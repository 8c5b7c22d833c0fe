import { act, waitFor } from '@testing-library/react-native';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import { cardOf, planOf, planStepOf, questionOf } from '../run.fixture';
import { useDelegationPlan } from './plans.data';

const READ = 'GET /plans/plan';
const news = { type: 'plan.updated', conversationId: 'elsewhere', planId: 'plan' } as const;

test('a plan shows although something new is told of it during every read', async () => {
  const calls = fakeSite({
    [READ]: async () => {
      await hear(news);
      return { body: planOf([planStepOf(0)]) };
    },
  });
  const { result } = renderAppHook(() => useDelegationPlan('plan'));
  await waitFor(() => expect(result.current.plan).not.toBeNull());
  expect(routesOf(calls).length).toBeLessThan(5);
});

test('an answer goes to the run that asks, and the plan goes on at once', async () => {
  const question = questionOf('q', { runId: 'step' });
  const asking = planOf([planStepOf(0, { status: 'running', inputRequest: question })], { status: 'waiting_input' });
  let plan = asking;
  const calls = fakeSite({ [READ]: () => ({ body: plan }), 'POST /runs/step/answer': {} });
  const { result } = renderAppHook(() => useDelegationPlan('plan'));
  await waitFor(() => expect(result.current.plan?.status).toBe('waiting_input'));
  plan = planOf([planStepOf(0, { status: 'completed' })], { status: 'completed' });
  await act(() => result.current.answer(question, { skipped: true }));
  await waitFor(() => expect(result.current.plan?.status).toBe('completed'));
  expect(calls.find(({ route }) => route.startsWith('POST'))?.body).toEqual({ requestId: 'q', skipped: true });
});

test('whoever stops a plan stops the worker who has just taken over', async () => {
  const [first, second] = [planStepOf(0, { runId: 'a', status: 'running' }), planStepOf(1)];
  let plan = planOf([first, second]);
  const next = planOf([planStepOf(0, { runId: 'a', status: 'completed' }), planStepOf(1, { runId: 'b' })]);
  const calls = fakeSite({
    [READ]: () => ({ body: plan }),
    'GET /runs/a': { body: cardOf({ runId: 'a', status: 'completed' }) },
    'POST /runs/a/cancel': { status: 409, body: { code: 'TERMINAL_STATE', message: '执行已经结束' } },
    'GET /runs/b': { body: cardOf({ runId: 'b', status: 'cancelled' }) },
    'POST /runs/b/cancel': {},
  });
  const { result } = renderAppHook(() => useDelegationPlan('plan'));
  await waitFor(() => expect(result.current.plan).not.toBeNull());
  plan = next;
  await act(() => result.current.stop());
  expect(routesOf(calls)).toContain('POST /runs/b/cancel');
});
