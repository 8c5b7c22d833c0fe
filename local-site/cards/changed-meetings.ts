import { bestOf } from '../assistant/names';
import { timeIn } from '../assistant/times';
import { link, listed } from '../assistant/wording';
import { type Meeting, Meetings } from '../meetings/meetings';
import { dayOf, now, timeOf, wallClock } from '../moments';
import { timeText } from './kinds';
import { later, type Proposal, type Wish } from './wish';

const heldBy = ({ site, person }: Wish): Meeting[] =>
  site
    .of(Meetings)
    .of(person)
    .filter(({ hostId, status, startAt }) => hostId === person.id && status === 'scheduled' && startAt > now())
    .sort((a, b) => a.startAt.localeCompare(b.startAt));

/** What says nothing of which meeting is meant. */
const ANY =
  /把|请|帮|我|的|会议|会|下一?个|那[个场]|主持|[改推挪移延换]|推迟|延后|延期|提前|取消|一下|\b(please|can|could|you|move|postpone|reschedule|push|cancel|back|by|i|want|to|my|the|next|meeting|call|with|at|on)\b|\p{P}/giu;

/** The next meeting that a person holds and means by its name, its day, its time or its guests. */
function meantBy(wish: Wish, words: string): Meeting | undefined {
  const { day, from, isVague, rest } = timeIn(words);
  const fitting = heldBy(wish).filter(
    ({ startAt, participants }) =>
      (!day || dayOf(startAt) === day) &&
      (!from || isVague || timeOf(startAt) === from) &&
      wish.named.every(({ id }) => participants.some(({ employeeId }) => employeeId === id)),
  );
  const [named] = bestOf(fitting, rest, ({ title }) => title);
  const isAny = wish.named.length > 0 || !rest.replace(ANY, '').trim();
  return named ?? (isAny ? fitting[0] : undefined);
}

function whichOnes(wish: Wish): string {
  const { tell } = wish;
  const held = heldBy(wish).map(
    ({ id, title, startAt }) => `${timeText(startAt)} ${link(title, `/meetings?focus=${id}`)}`,
  );
  if (!held.length) return tell('接下来没有由你主持的会议。', 'You hold no meeting in the time to come.');
  return listed(
    tell('没有找到这场会议。由你主持的有：', "I can't find that meeting. These are the ones that you hold:"),
    held,
  );
}

const TARGET = /(?:到|改成|\bto\b)(?!.*(?:到|改成|\bto\b))/i;
const DELAY = /推迟|延后|延期|提前|\b(?:by|back)\b/i;

/** When a meeting is to begin, "to 5 pm" or "by an hour". */
function targetIn(words: string, { startAt }: Meeting) {
  const [, target] = words.split(TARGET);
  if (target !== undefined) return timeIn(target);
  const amount = words.split(DELAY)[1]?.trim() ?? '';
  const [after, before] = /\p{Script=Han}/u.test(amount)
    ? [`${amount}后`, `${amount}前`]
    : [`in ${amount}`, `${amount} ago`];
  return timeIn(/提前|\bearlier\b/i.test(words) ? before : after, startAt);
}

export function moved(wish: Wish): Proposal {
  const { words, tell } = wish;
  const [which = ''] = words.split(TARGET.test(words) ? TARGET : DELAY);
  const meeting = meantBy(wish, which);
  if (!meeting) return whichOnes(wish);
  const { id: objectId, title, revision: targetRevision, location, participants } = meeting;
  const { day, from, to, isVague } = targetIn(words, meeting);
  if (!day && !from) return tell(`「${title}」改到什么时候？`, `When shall “${title}” take place?`);
  const before = wallClock(meeting.startAt);
  const startAt = `${day ?? before.slice(0, 10)}T${from ?? before.slice(11)}`;
  const length = Date.parse(meeting.endAt) - Date.parse(meeting.startAt);
  const endAt = to && !isVague ? `${startAt.slice(0, 10)}T${to}` : later(startAt, length);
  const participantIds = participants.map(({ employeeId }) => employeeId);
  const values = { title, location: location ?? '', participantIds, startAt, endAt };
  return [{ objectType: 'meeting', operation: 'modify', objectId, title, targetRevision, values }];
}

export function cancelled(wish: Wish): Proposal {
  const meeting = meantBy(wish, wish.words);
  if (!meeting) return whichOnes(wish);
  const { id: objectId, title, revision: targetRevision, startAt, endAt } = meeting;
  const values = { title, startAt: wallClock(startAt), endAt: wallClock(endAt) };
  return [{ objectType: 'meeting', operation: 'cancel', objectId, title, targetRevision, values }];
}
