import { randomOf } from '@/core/random.fixture';
import { putOnBadLine, sendUntilAnswered } from '@/features/work/bad-line.fixture';
import { InProcessSite } from '../../../../local-site/in-process';
import { isInvited, Meetings } from '../../../../local-site/meetings/meetings';
import { makeMeeting } from './new-meeting.data';
import type { NewMeetingBody } from './new-meeting-rules';

/** How many storms to play; more of them with STORMS=1000. */
const STORMS = Number(process.env.STORMS ?? 50);

const THREE_DAYS = { freq: 'daily', interval: 1, count: 3 } as const;
const WHERE = [
  { mode: 'offline', location: '三号会议室' },
  { mode: 'online', provider: 'link', meetingUrl: 'https://example.com/m' },
] as const;

async function storm(seed: number) {
  const random = randomOf(seed);
  const site = new InProcessSite();
  const [lin, chen, wei] = ['lin', 'chen', 'wei'].map((key) => site.enterprise.named(key as 'lin'));
  const meetings = site.of(Meetings);
  putOnBadLine(site, lin!, random);
  const times = { startAt: '2027-03-01T09:00:00.000Z', endAt: '2027-03-01T10:00:00.000Z' };
  const lost = { current: null };
  const wanted = await sendUntilAnswered(
    (): NewMeetingBody => ({
      title: `复盘 ${random.below(2)}`,
      agenda: '',
      ...times,
      ...random.oneOf(WHERE),
      participantIds: random.chance(0.5) ? [chen!.id] : [chen!.id, wei!.id],
      ...(random.chance(0.3) && { recurrence: THREE_DAYS }),
    }),
    (wish) => makeMeeting(lost, wish),
  );
  const made = meetings.of(lin!).filter(({ title, status }) => title.startsWith('复盘 ') && status !== 'cancelled');
  const told = made.map(({ title, mode, participants }) => [title, mode, participants.filter(isInvited).length]);
  const { title, mode, participantIds, recurrence } = wanted;
  expect([seed, told]).toEqual([seed, Array(recurrence?.count ?? 1).fill([title, mode, participantIds.length])]);
}

test(`${STORMS} storms: one form makes one meeting or series, as it was wanted last`, async () => {
  for (let seed = 0; seed < STORMS; seed++) await storm(seed);
});
