import { ErrorCodes } from '@/contracts/errors';
import type { MeetingDto } from '@/contracts/meetings';
import { hasCode, isUnanswered } from '@/core/http/failures';
import { failureIfAny, testInStorms } from '@/core/write/bad-line.fixture';
import { AlreadySaid } from '@/core/write/settle';
import { Meetings } from '../../../../local-site/meetings/meetings';
import { meetingApi } from './meeting-api';
import { attendeesOf } from './meeting-rules';

const PRESSES = 30;
const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();
const [startAt, endAt] = [inHours(24), inHours(25)];

testInStorms(
  'what a host saves of a meeting stands there, whatever their other device saves',
  async (site, lin, random) => {
    const people = (['chen', 'wei', 'song'] as const).map((key) => site.enterprise.named(key));
    const { id } = site.of(Meetings).create(lin, people, { title: '复盘', startAt, endAt });
    const path = `/meetings/${id}`;
    const now = () => site.ask(lin, 'GET', path) as MeetingDto;
    let [savedElsewhere, agenda] = [0, ''];
    const saveElsewhere = () => {
      const { revision: expectedRevision } = now();
      agenda = `第 ${expectedRevision} 版`;
      site.ask(lin, 'PATCH', path, { actionId: `tablet ${expectedRevision}`, expectedRevision, agenda });
      savedElsewhere = now().revision;
    };
    const newWish = (press: number) => ({
      title: random.oneOf(['复盘', `第 ${press} 次`]),
      participantIds: people.filter(() => random.chance(0.5)).map((one) => one.id),
    });

    let seen = now();
    let wish = newWish(0);
    for (let press = 1; press <= PRESSES; press++) {
      if (random.chance(0.2)) saveElsewhere();
      // The form sends all that it shows.
      const error = await failureIfAny(meetingApi.update(seen, { ...wish, agenda: seen.agenda ?? '' }));
      expect([press, now().agenda ?? '']).toEqual([press, agenda]);
      const invited = attendeesOf(now()).map(({ employeeId }) => employeeId);
      if (!error)
        expect([press, now().title, new Set(invited)]).toEqual([press, wish.title, new Set(wish.participantIds)]);
      if (hasCode(error, ErrorCodes.REVISION_CONFLICT))
        expect([press, savedElsewhere > seen.revision]).toEqual([press, true]);
      if (!isUnanswered(error) || random.chance(0.5)) seen = now();
      if (!isUnanswered(error) || random.chance(0.5)) wish = newWish(press);
    }
  },
);

testInStorms('an answer to an invitation stands there, unless other words have gone out', async (site, lin, random) => {
  const { id } = site.of(Meetings).create(site.enterprise.named('chen'), [lin], { title: '复盘', startAt, endAt });
  const myInvitation = () => (site.ask(lin, 'GET', `/meetings/${id}`) as MeetingDto).myInvitation!;
  const newWords = (press: number) => (random.chance(0.5) ? `第 ${press} 句` : null);

  let seen = myInvitation();
  let words = newWords(0);
  for (let press = 1; press <= PRESSES; press++) {
    const error = await failureIfAny(meetingApi.respond(id, seen, words ? 'feedback' : 'accept', words ?? ''));
    const { status, feedback } = myInvitation();
    if (!error) expect([press, status, feedback]).toEqual([press, words ? 'feedback_pending_host' : 'accepted', words]);
    const isLost = isUnanswered(error);
    if (error && !isLost) expect(error).toBeInstanceOf(AlreadySaid);
    if (!isLost || random.chance(0.5)) seen = myInvitation();
    if (!isLost || random.chance(0.5)) words = newWords(press);
  }
});
