import type { ProjectPlanDraftDto, ProjectStageDto, ProjectStageStatus } from '@/contracts/spaces';
import { isTerminal } from '@/features/tasks/task-rules';
import type { PillTone } from '@/ui';

export const STAGE_TONES: Record<ProjectStageStatus, PillTone> = {
  pending: 'neutral',
  active: 'progress',
  done: 'completed',
};

type Progress = { done: number; total: number };

export const stageProgress = (stages: readonly Pick<ProjectStageDto, 'status'>[]): Progress => ({
  done: stages.filter(({ status }) => status === 'done').length,
  total: stages.length,
});

type Stage = { tasks: readonly Pick<ProjectStageDto['tasks'][number], 'status'>[] };

/** A line of a stage's card: a list can leave out those that are out of view, which a whole card couldn't. */
export type StageLine = { key: string; stage: ProjectStageDto } & (
  | { kind: 'head' }
  | { kind: 'foot'; isLast: boolean }
  | { kind: 'task'; task: ProjectStageDto['tasks'][number] }
  | { kind: 'series'; series: ProjectStageDto['series'][number] }
);

export const stageLines = (stages: readonly ProjectStageDto[]): StageLine[] =>
  stages.flatMap((stage): StageLine[] => [
    { kind: 'head', key: stage.id, stage },
    ...stage.tasks.map((task, index) => ({
      kind: 'task' as const,
      key: `${stage.id} ${task.id ?? index}`,
      stage,
      task,
    })),
    ...stage.series.map((series) => ({ kind: 'series' as const, key: `${stage.id} ${series.id}`, stage, series })),
    { kind: 'foot', key: `${stage.id} end`, stage, isLast: stage === stages.at(-1) },
  ]);

/** A cancelled task ends a stage, yet was not done. */
export const stageTaskCount = ({ tasks }: Stage): Progress => ({
  done: tasks.filter(({ status }) => status === 'completed').length,
  total: tasks.length,
});

/** What a stage says of its end, as keys for `t`. */
const ENDS = {
  next: {
    toConfirm: '任务全部完成后需要负责人确认，再进入下一阶段',
    byItself: '任务全部完成后自动进入下一阶段',
    finished: '任务已全部完成，项目经理 AI 会进入下一阶段',
    waiting: '等待负责人确认进入下一阶段',
    confirm: '确认进入下一阶段',
  },
  plan: {
    toConfirm: '任务全部完成后，由负责人确认计划完成',
    byItself: '任务全部完成后，计划自动完成',
    finished: '任务已全部完成，项目经理 AI 会结束计划',
    waiting: '等待负责人确认计划完成',
    confirm: '确认计划完成',
  },
};

type StageFooter = { kind: 'confirm' | 'note'; source: string };

export function stageFooter(
  { status, gate, tasks }: Stage & Pick<ProjectStageDto, 'status' | 'gate'>,
  { canConfirm, isLast }: { canConfirm: boolean; isLast: boolean },
): StageFooter | null {
  if (status !== 'active') return null;
  const texts = ENDS[isLast ? 'plan' : 'next'];
  const note = (source: string): StageFooter => ({ kind: 'note', source });
  const isConfirmed = gate === 'owner_confirm';
  const isFinished = tasks.length > 0 && tasks.every((task) => isTerminal(task.status));
  if (!isFinished) return note(isConfirmed ? texts.toConfirm : texts.byItself);
  if (!isConfirmed) return note(texts.finished);
  return canConfirm ? { kind: 'confirm', source: texts.confirm } : note(texts.waiting);
}

/** The plan that waits for its adoption, and those that were decided on. */
export const splitDrafts = (drafts: readonly ProjectPlanDraftDto[]) => ({
  open: drafts.find(({ status }) => status === 'draft') ?? null,
  history: drafts.filter(({ status }) => status !== 'draft'),
});
