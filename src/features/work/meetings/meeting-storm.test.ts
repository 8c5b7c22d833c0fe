import type { MeetingDto } from '@/contracts/meetings';
import { isOvertaken, isUndecided } from '@/core/http/failures';
import { failureIfAny, testInStorms } from '@/core/write/bad-line.fixture';
import { AlreadySaid } from '@/core/write/settle';
import { Meetings } from '../../../../local-site/meetings/meetings';
import { meetingApi } from './meeting-api';
import { attendeesOf } from './meeting-rules';

const PRESSES = 30;
const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();
const [startAt, endAt] = [inHours(24), inHours(25)];

testInStorms(
  'what a host saves of a meeting stands there beside what their other device saves, and is never refused for it',
  async (site, lin, random) => {
    const people = (['chen', 'wei', 'song'] as const).map((key) => site.enterprise.named(key));
    const luo = site.enterprise.named('luo');
    const { id } = site.of(Meetings).create(lin, people, { title: '复盘', startAt, endAt });
    const path = `/meetings/${id}`;
    const now = () => site.ask(lin, 'GET', path) as MeetingDto;
    const invited = () => attendeesOf(now()).map(({ employeeId }) => employeeId);
    let [agenda, isLuoAsked] = ['', false];
    const saveElsewhere = () => {
      const { revision: expectedRevision } = now();
      agenda = `第 ${expectedRevision} 版`;
      isLuoAsked = random.chance(0.5);
      const others = invited().filter((one) => one !== luo.id);
      const participantIds = isLuoAsked ? [...others, luo.id] : others;
      const changes = { actionId: `tablet ${expectedRevision}`, expectedRevision, agenda, participantIds };
      site.ask(lin, 'PATCH', path, changes);
    };
    const newWish = (press: number, seen: MeetingDto) => {
      const others = attendeesOf(seen).filter((one) => one.employeeId === luo.id);
      const chosen = people.filter(() => random.chance(0.5)).map((one) => one.id);
      const title = random.oneOf(['复盘', `第 ${press} 次`]);
      return { title, participantIds: [...chosen, ...others.map((one) => one.employeeId)] };
    };

    let seen = now();
    let wish = newWish(0, seen);
    for (let press = 1; press <= PRESSES; press++) {
      if (random.chance(0.2)) saveElsewhere();
      const error = await failureIfAny(meetingApi.update(seen, wish));
      expect([press, now().agenda ?? '', invited().includes(luo.id)]).toEqual([press, agenda, isLuoAsked]);
      const wanted = people.map((one) => wish.participantIds.includes(one.id));
      if (!error)
        expect([press, now().title, people.map((one) => invited().includes(one.id))]).toEqual([
          press,
          wish.title,
          wanted,
        ]);
      if (error) expect([press, isUndecided(error)]).toEqual([press, true]);
      if (!error || random.chance(0.5)) {
        seen = now();
        wish = newWish(press, seen);
      }
    }
  },
);

testInStorms('an answer to an invitation is one to what was seen of the meeting', async (site, lin, random) => {
  const chen = site.enterprise.named('chen');
  const { id } = site.of(Meetings).create(chen, [lin], { title: '复盘', startAt, endAt });
  const now = () => site.ask(lin, 'GET', `/meetings/${id}`) as MeetingDto;
  const move = () => {
    const { revision: expectedRevision, location } = now();
    const changes = { actionId: `chen ${expectedRevision}`, expectedRevision, location: `${location ?? ''}楼上` };
    site.ask(chen, 'PATCH', `/meetings/${id}`, changes);
  };
  const newWords = (press: number) => (random.chance(0.5) ? `第 ${press} 句` : null);

  let seen = now();
  let words = newWords(0);
  for (let press = 1; press <= PRESSES; press++) {
    if (random.chance(0.2)) move();
    const isMoved = seen.location !== now().location;
    const error = await failureIfAny(
      meetingApi.respond(seen, seen.myInvitation!, words ? 'feedback' : 'accept', words ?? ''),
    );
    const { status, feedback } = now().myInvitation!;
    const at = `press ${press}`;
    if (!error) expect([at, status, feedback]).toEqual([at, words ? 'feedback_pending_host' : 'accepted', words]);
    const isLost = isUndecided(error);
    if (isOvertaken(error)) expect([at, isMoved || error instanceof AlreadySaid]).toEqual([at, true]);
    if (!error) expect([at, isMoved]).toEqual([at, false]);
    if (!isLost || random.chance(0.5)) seen = now();
    if (!isLost || random.chance(0.5)) words = newWords(press);
  }
});
