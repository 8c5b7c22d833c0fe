import { ErrorCodes } from '@/contracts/errors';
import type { TaskDetailDto } from '@/contracts/tasks';
import { hasCode, isUndecided } from '@/core/http/failures';
import type { Random } from '@/core/random.fixture';
import { failureIfAny, testInStorms } from '@/core/write/bad-line.fixture';
import { AlreadySaid } from '@/core/write/settle';
import type { Person } from '../../../../local-site/enterprise';
import type { InProcessSite } from '../../../../local-site/in-process';
import { Tasks } from '../../../../local-site/tasks/tasks';
import type { TaskAction } from '../task-rules';
import { type ActionForm, writeToTask } from './task-actions.data';

const PRESSES = 40;

/** What a person wants to change or say, in words that come up only once. */
type Wish = { action: TaskAction; form: ActionForm; words: string };

/** Somebody's task, on which a colleague works too. */
class SharedTask {
  private readonly chen: Person;
  private readonly id: string;
  /** The revision that the colleague made last. */
  colleaguesRevision = 0;

  constructor(
    private readonly site: InProcessSite,
    private readonly lin: Person,
    private readonly random: Random,
  ) {
    this.chen = site.enterprise.named('chen');
    const plan = { plannedStartAt: '2027-03-01T09:00:00Z', plannedEndAt: '2027-03-05T09:00:00Z' };
    this.id = this.site.of(Tasks).create(this.chen, this.lin, { title: '画原型', priority: 'low', ...plan }).id;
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

testInStorms(
  'nothing is said twice, done without a word, or refused as the change of a colleague who wasn’t there',
  async (site, lin, random) => {
    const task = new SharedTask(site, lin, random);
    let seen = task.now();
    let wish = newWish(task, random, '第 0 次');
    for (let press = 1; press <= PRESSES; press++) {
      if (random.chance(0.2)) task.changeAsColleague();
      const { action, form, words } = wish;
      const error = await failureIfAny(writeToTask(seen, action, form));
      const isLost = isUndecided(error);
      const at = `press ${press}: ${action} ${words}`;
      if (words && !isLost) expect([at, task.timesSaid(words)]).toEqual([at, error ? 0 : 1]);
      if (words) expect([at, task.timesSaid(words) < 2]).toEqual([at, true]);
      // A second note on the progress corrects nothing.
      if (error instanceof AlreadySaid) expect([at, action]).toEqual([at, 'block']);
      if (hasCode(error, ErrorCodes.REVISION_CONFLICT))
        expect([at, task.colleaguesRevision > seen.revision]).toEqual([at, true]);

      // What got no answer is tried again as it was, or in other words.
      if (!isLost || random.chance(0.5)) seen = task.now();
      if (!isLost || random.chance(0.5)) wish = newWish(task, random, `第 ${press} 次`);
    }
  },
);
