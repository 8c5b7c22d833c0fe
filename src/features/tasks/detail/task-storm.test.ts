import { ErrorCodes } from '@/contracts/errors';
import type { TaskDetailDto } from '@/contracts/tasks';
import { hasCode, isUnanswered } from '@/core/http/failures';
import { type Random, randomOf } from '@/core/random.fixture';
import { putOnBadLine } from '@/features/work/bad-line.fixture';
import { InProcessSite } from '../../../../local-site/in-process';
import { Tasks } from '../../../../local-site/tasks/tasks';
import type { TaskAction } from '../task-rules';
import { type ActionForm, writeToTask } from './task-actions.data';

/** How many storms to play; more of them with STORMS=1000. */
const STORMS = Number(process.env.STORMS ?? 50);
const PRESSES = 40;

/** What a person wants to change or say, in words that come up only once. */
type Wish = { action: TaskAction; form: ActionForm; words: string };

/** Somebody's task, on which a colleague works too. */
class SharedTask {
  private readonly site = new InProcessSite();
  private readonly lin = this.site.enterprise.named('lin');
  private readonly chen = this.site.enterprise.named('chen');
  private readonly id: string;
  /** The revision that the colleague made last. */
  colleaguesRevision = 0;

  constructor(private readonly random: Random) {
    const plan = { plannedStartAt: '2027-03-01T09:00:00Z', plannedEndAt: '2027-03-05T09:00:00Z' };
    this.id = this.site.of(Tasks).create(this.chen, this.lin, { title: '画原型', priority: 'low', ...plan }).id;
    putOnBadLine(this.site, this.lin, random);
  }

  /** As it is on the site, whatever the line lets through. */
  now = () => this.site.ask(this.lin, 'GET', `/tasks/${this.id}`) as TaskDetailDto;

  timesSaid(words: string): number {
    const { title, progressRecords, operationLogs } = this.now();
    const said = [title, ...progressRecords.map(({ note }) => note), ...operationLogs.map(({ reason }) => reason)];
    return said.filter((one) => one === words).length;
  }

  changeAsColleague() {
    const { revision: expectedRevision } = this.now();
    const patch = { priority: this.random.oneOf(['high', 'medium', 'low'] as const) };
    const change = { action: 'edit_core_fields', actionId: `chen ${expectedRevision}`, expectedRevision, patch };
    this.site.ask(this.chen, 'POST', `/tasks/${this.id}/actions`, change);
    this.colleaguesRevision = expectedRevision + 1;
  }
}

function newWish(task: SharedTask, random: Random, words: string): Wish {
  if (task.now().status === 'blocked') return { action: 'unblock', form: {}, words: '' };
  return random.oneOf<Wish>([
    { action: 'edit_core_fields', form: { patch: { title: words } }, words },
    { action: 'update_progress', form: { percent: random.below(100), note: words }, words },
    { action: 'block', form: { reason: words }, words },
  ]);
}

async function storm(seed: number) {
  const random = randomOf(seed);
  const task = new SharedTask(random);
  let seen = task.now();
  let wish = newWish(task, random, '第 0 次');
  for (let press = 1; press <= PRESSES; press++) {
    if (random.chance(0.2)) task.changeAsColleague();
    const { action, form, words } = wish;
    const error = await writeToTask(seen, action, form).then(
      () => null,
      (reason: unknown) => reason,
    );
    const at = `storm ${seed}, press ${press}: ${action} ${words}`;
    const mayBeSaid = error ? (isUnanswered(error) ? [0, 1] : [0]) : [1];
    if (words) expect([at, mayBeSaid.includes(task.timesSaid(words))]).toEqual([at, true]);
    if (hasCode(error, ErrorCodes.REVISION_CONFLICT))
      expect([at, task.colleaguesRevision > seen.revision]).toEqual([at, true]);

    // What got no answer is tried again as it was, or in other words.
    if (!isUnanswered(error) || random.chance(0.5)) seen = task.now();
    if (!isUnanswered(error) || random.chance(0.5)) wish = newWish(task, random, `第 ${press} 次`);
  }
}

test(`${STORMS} storms: nothing is said twice, done without a word, or refused as a colleague's change that was one's own`, async () => {
  for (let seed = 0; seed < STORMS; seed++) await storm(seed);
});
