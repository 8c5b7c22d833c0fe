import type { PlanCardDto } from '@/contracts/runs';
import { messageOf } from '@/features/messages/message.fixture';
import { planOf, planStepOf, questionOf } from '../run.fixture';
import { answeredPlan, planGeneratingRunId, planHead, planLiveRunId, plansOf } from './plan-rules';

const analyst = planStepOf(0, { executorName: '本机助手', status: 'running', activity: '读取数据', runId: 'a' });
const writer = planStepOf(1, { executorName: '文档写作专家', runId: 'b' });
const steps = [analyst, writer];

test.each<[Partial<PlanCardDto>, string, string]>([
  [{ status: 'running' }, 'running', '$&晓 · 第 1/2 步 · 读取数据'],
  [{ status: 'queued', steps: [writer] }, 'running', '文档写作专家 · 正在思考'],
  [{ status: 'waiting_input' }, 'need_input', '$&晓 需要你补充'],
  [{ status: 'completed', result: { text: null, files: [], by: '运营专家' } }, 'completed', '运营专家 已完成'],
  [{ status: 'completed', steps: [] }, 'completed', '已完成'],
  [{ status: 'handed_off' }, 'handed_off', '$&晓 · 已交接'],
  [{ status: 'cancelled' }, 'cancelled', '已停止'],
  [{ status: 'cancelled', steps: [writer] }, 'cancelled', '已撤回'],
  [{ status: 'failed' }, 'failed', '未完成'],
])('the head of %j', (rest, kind, text) => {
  expect(planHead(planOf(steps, rest), '$&晓')).toEqual({ kind, text });
});

test('a question stops the pictures until it is answered, and the run can still be stopped', () => {
  const asking = planOf([{ ...analyst, inputRequest: questionOf('q') }, writer], { status: 'waiting_input' });
  expect([planGeneratingRunId(asking), planLiveRunId(asking)]).toEqual([null, 'a']);
  const answered = answeredPlan(asking, 'q', false);
  expect(answered).toMatchObject({ status: 'running', steps: [{ inputRequest: { status: 'answered' } }, writer] });
  expect(planGeneratingRunId(answered)).toBe('a');
  expect(answeredPlan(asking, 'another', false)).toBe(asking);
});

test.each([
  [
    'a list',
    {
      plans: [{ planId: 'a' }, { planId: 'a', threadConversationId: 't' }, { planId: '' }, null, { planId: 'b' }],
      planId: 'c',
    },
    ['a', 'b'],
  ],
  ['one plan', { plans: [], planId: 'c', threadConversationId: 't' }, ['c']],
  ['a list of nothing usable', { plans: [{}], planId: 'c' }, []],
])('a message links %s', (_, content, ids) => {
  const links = plansOf(messageOf(1, { senderType: 'assistant', content }));
  expect(links.map(({ planId }) => planId)).toEqual(ids);
  expect(plansOf(messageOf(1, { content }))).toEqual([]);
});
