import { randomOf } from '@/core/random.fixture';
import { putOnBadLine, sendUntilAnswered } from '@/features/work/bad-line.fixture';
import { InProcessSite } from '../../../../local-site/in-process';
import { Schedules } from '../../../../local-site/schedule/schedules';
import { makeEntry } from './make-entry.data';

/** How many storms to play; more of them with STORMS=1000. */
const STORMS = Number(process.env.STORMS ?? 50);

const times = { startAt: '2027-03-01T09:00:00.000Z', endAt: '2027-03-01T10:00:00.000Z' };
const THREE_DAYS = { freq: 'daily', interval: 1, count: 3 } as const;

async function storm(seed: number) {
  const random = randomOf(seed);
  const site = new InProcessSite();
  const lin = site.enterprise.named('lin');
  const calendar = site.of(Schedules);
  putOnBadLine(site, lin, random);
  const form = { description: '', location: '', allDay: false, ...times };
  const lost = { current: null };
  const { title, recurrence } = await sendUntilAnswered(
    () => ({ title: `牙医 ${random.below(3)}`, ...(random.chance(0.3) && { recurrence: THREE_DAYS }) }),
    (wish) => makeEntry(lost, { ...form, ...wish }),
  );
  const made = calendar.of(lin.id).filter((one) => one.title.startsWith('牙医') && one.status === 'active');
  expect([seed, made.map((one) => one.title)]).toEqual([seed, Array(recurrence?.count ?? 1).fill(title)]);
}

test(`${STORMS} storms: one form makes one entry or series, as it was wanted last`, async () => {
  for (let seed = 0; seed < STORMS; seed++) await storm(seed);
});
