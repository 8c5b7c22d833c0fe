import type { PlanCardDto, PlanFileDto, PlanStepDto, RunStatus } from '@/contracts/runs';
import type { Reply } from '../assistant/replies';
import type { Talk } from '../chats/talks';
import type { Run } from './run';

/** A share of a plan: `begin` starts the run that does it, once those before it are done. */
export type Share = { request: string; worker: string; reason?: string; begin: (onChange: () => void) => Run };

type Done = { share: Share; run: Run | null; reply: Reply | null };

const filesOf = (reply: Reply | null) => (reply?.attachments ?? []) as PlanFileDto[];

/** A request that several workers carry out one after another, in a conversation of its own. */
export class Plan {
  private readonly steps: Done[];

  constructor(
    private readonly id: string,
    /** Where it is carried out. */
    readonly thread: Talk,
    shares: Share[],
    private readonly onChange: () => void,
  ) {
    this.steps = shares.map((share) => ({ share, run: null, reply: null }));
    void this.start();
  }

  private async start() {
    for (const step of this.steps) {
      step.run = step.share.begin(this.onChange);
      step.reply = await step.run.done;
      this.onChange();
    }
  }

  get card(): PlanCardDto {
    const last = this.steps.at(-1)!;
    const begun = this.steps.filter(({ run }) => run).length;
    return {
      planId: this.id,
      conversationId: this.thread.id,
      status: this.status,
      currentStep: Math.max(0, begun - 1),
      steps: this.steps.map(stepOf),
      result: last.reply && {
        text: last.reply.text,
        files: this.steps.flatMap(({ reply }) => filesOf(reply)),
        by: last.run?.card.digitalEmployeeName ?? null,
      },
    };
  }

  private get status(): RunStatus {
    const latest = this.steps.findLast(({ run }) => run);
    if (this.steps.every(({ reply }) => reply)) return 'completed';
    if (!latest) return 'queued';
    return latest.reply ? 'running' : latest.run!.card.status;
  }
}

function stepOf({ share, run, reply }: Done, index: number): PlanStepDto {
  const card = run?.card;
  const events = card?.events ?? [];
  const handoff = events.findLast(({ type }) => type === 'handoff');
  return {
    index,
    request: share.request,
    executorName: share.worker,
    executedBy: card?.digitalEmployeeName ?? null,
    status: reply ? 'completed' : statusOf(card?.status),
    runId: card?.runId ?? null,
    source: handoff ? 'handoff' : null,
    handoffFrom: handoff ? share.worker : null,
    reason: share.reason,
    activity: events.findLast(({ label }) => label)?.label ?? null,
    inputRequest: card?.inputRequest ?? null,
    summary: card?.status === 'failed' ? events.findLast(({ type }) => type === 'error')?.label : reply?.text,
    files: filesOf(reply),
  };
}

function statusOf(status: RunStatus | undefined): PlanStepDto['status'] {
  if (status === 'waiting_input') return 'running';
  return !status || status === 'queued' ? 'pending' : status === 'cancelled' ? 'skipped' : status;
}
