import { randomOf } from '@/core/random.fixture';
import { putOnBadLine, sendUntilAnswered } from '@/features/work/bad-line.fixture';
import { InProcessSite } from '../../../../local-site/in-process';
import { TaskRequests } from '../../../../local-site/tasks/task-requests';
import { Tasks } from '../../../../local-site/tasks/tasks';
import { makeTask } from './new-task.data';

/** How many storms to play; more of them with STORMS=1000. */
const STORMS = Number(process.env.STORMS ?? 50);

async function storm(seed: number) {
  const random = randomOf(seed);
  const site = new InProcessSite();
  const [lin, chen] = [site.enterprise.named('lin'), site.enterprise.named('chen')];
  const [tasks, requests] = [site.of(Tasks), site.of(TaskRequests)];
  putOnBadLine(site, lin, random);
  const form = { description: '', priority: 'low', plannedEndAt: new Date(), requiresAcceptance: false } as const;
  const lost = { current: null };
  const wanted = await sendUntilAnswered(
    () => ({ title: `订花 ${random.below(3)}`, assigneeId: random.chance(0.3) ? chen.id : null }),
    (wish) => makeTask(lost, { ...form, ...wish }),
  );
  const made = [
    ...tasks.of(lin).map(({ title }) => ({ title, assigneeId: null })),
    ...requests
      .of(lin)
      .flatMap(({ title, assigneeId, status }) => (status === 'withdrawn' ? [] : { title, assigneeId })),
  ].filter(({ title }) => title.startsWith('订花'));
  expect([seed, made]).toEqual([seed, [wanted]]);
}

test(`${STORMS} storms: one form makes one task or request, as it was wanted last`, async () => {
  for (let seed = 0; seed < STORMS; seed++) await storm(seed);
});
