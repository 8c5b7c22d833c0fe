import type { BusinessCardDto } from '@/contracts/cards';
import { ErrorCodes } from '@/contracts/errors';
import type { TaskDetailDto } from '@/contracts/tasks';
import { hasCode, isUndecided } from '@/core/http/failures';
import { failureIfAny, testInStorms } from '@/core/write/bad-line.fixture';
import { Cards } from '../../../local-site/cards/cards';
import { Tasks } from '../../../local-site/tasks/tasks';
import type { ActionInput } from './card-actions';
import { writeToCard } from './decisions.data';

const PRESSES = 30;
const LEADS_TO: Record<string, string> = { block: 'blocked', unblock: 'in_progress', update_progress: 'in_progress' };

testInStorms(
  'what is done on a card reaches its task once, and is never refused as somebody else’s change',
  async (site, lin, random) => {
    site.of(Cards);
    const plan = { plannedStartAt: '2027-03-01T09:00:00Z', plannedEndAt: '2027-03-05T09:00:00Z' };
    const { id } = site.of(Tasks).create(lin, lin, { title: '画原型', priority: 'low', ...plan });
    const card = () => site.ask(lin, 'GET', `/intents/cards/task/${id}`) as BusinessCardDto;
    const task = () => site.ask(lin, 'GET', `/tasks/${id}`) as TaskDetailDto;
    const timesSaid = (words: string) => task().operationLogs.filter(({ reason }) => reason === words).length;
    const newWish = (press: number): { action: string; input?: ActionInput } => {
      if (task().status === 'blocked') return { action: 'unblock' };
      return random.oneOf([
        { action: 'block', input: { reason: `第 ${press} 次` } },
        { action: 'update_progress', input: { progressPercent: press } },
      ]);
    };

    let seen = card();
    let wish = newWish(0);
    for (let press = 1; press <= PRESSES; press++) {
      const { action, input } = wish;
      const error = await failureIfAny(writeToCard(seen, action, input));
      const isLost = isUndecided(error);
      const at = `press ${press}: ${action}`;
      const { status, progressPercent } = task();
      const percent = input?.progressPercent ?? progressPercent;
      if (!error) expect([at, status, progressPercent]).toEqual([at, LEADS_TO[action], percent]);
      if (input?.reason && !isLost) expect([at, timesSaid(input.reason)]).toEqual([at, error ? 0 : 1]);
      expect([at, hasCode(error, ErrorCodes.REVISION_CONFLICT)]).toEqual([at, false]);
      if (!isLost || random.chance(0.5)) seen = card();
      if (!isLost || random.chance(0.5)) wish = newWish(press);
    }
  },
);
