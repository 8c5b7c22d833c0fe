import type { ProjectStageDto } from '@/contracts/spaces';
import { stageFooter, stageTaskCount } from './stage-rules';

type Gate = ProjectStageDto['gate'];

const stageOf = (statuses: string, gate: Gate, status: ProjectStageDto['status'] = 'active') => {
  const tasks = statuses ? statuses.split(' ').map((one) => ({ status: one })) : [];
  return { status, gate, tasks };
};

test.each<[tasks: string, Gate, canConfirm: boolean, says: string]>([
  ['', 'owner_confirm', true, '任务全部完成后需要负责人确认，再进入下一阶段'],
  ['', 'none', true, '任务全部完成后自动进入下一阶段'],
  ['completed cancelled in_progress', 'owner_confirm', true, '任务全部完成后需要负责人确认，再进入下一阶段'],
  ['completed postponed', 'none', true, '任务全部完成后自动进入下一阶段'],
  ['cancelled cancelled', 'owner_confirm', true, '确认进入下一阶段'],
  ['completed', 'owner_confirm', false, '等待负责人确认进入下一阶段'],
  ['completed', 'none', true, '任务已全部完成，项目经理 AI 会进入下一阶段'],
])('an active stage with "%s" and the gate %s, for who may confirm (%s): %s', (tasks, gate, canConfirm, says) => {
  expect(stageFooter(stageOf(tasks, gate), { canConfirm, isLast: false })?.source).toBe(says);
});

test('after the last stage no other one is promised', () => {
  const footer = stageFooter(stageOf('completed', 'owner_confirm'), { canConfirm: true, isLast: true });
  expect(footer).toEqual({ kind: 'confirm', source: '确认计划完成' });
});

test('only the active stage tells how it ends, and a cancelled task was not done', () => {
  expect(stageFooter(stageOf('completed', 'owner_confirm', 'done'), { canConfirm: true, isLast: true })).toBeNull();
  expect(stageTaskCount(stageOf('completed completed cancelled', 'none'))).toEqual({ done: 2, total: 3 });
});
