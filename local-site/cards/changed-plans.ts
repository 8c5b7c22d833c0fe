import type { DraftEditValues } from '@/contracts/drafts';
import { Meetings } from '../meetings/meetings';
import { dayOf, now, timeOf, wallClock } from '../moments';
import { Schedules } from '../schedule/schedules';
import type { Tell } from '../words/language';
import { bestOf } from '../words/names';
import { spokenOf } from '../words/question';
import { type Time, timeIn } from '../words/times';
import { link, listed } from '../words/wording';
import { timeText } from './kinds';
import { ahead, later, type Proposal, type Wish } from './wish';

type Planned = {
  objectType: 'meeting' | 'schedule';
  id: string;
  title: string;
  revision: number;
  startAt: string;
  endAt: string;
  location: string | null;
  guestIds: string[];
  /** What else stands on its card, and stays. */
  more: Pick<DraftEditValues, 'agenda' | 'meetingUrl' | 'description'>;
};

/** What a person may change: the meetings that the person holds, and the person's own entries. */
function changeableBy({ site, person }: Wish): Planned[] {
  const meetings = site
    .of(Meetings)
    .of(person)
    .filter(({ hostId, status }) => hostId === person.id && status === 'scheduled')
    .map(({ participants, agenda, meetingUrl, ...meeting }): Planned => {
      const guestIds = participants.map(({ employeeId }) => employeeId);
      const more = { agenda: agenda ?? undefined, meetingUrl: meetingUrl ?? undefined };
      return { ...meeting, objectType: 'meeting', guestIds, more };
    });
  const entries = site
    .of(Schedules)
    .of(person.id)
    .filter(({ source, status }) => source === 'personal' && status === 'active')
    .map(({ description, ...entry }): Planned => {
      return { ...entry, objectType: 'schedule', guestIds: [], more: { description: description ?? undefined } };
    });
  return [...meetings, ...entries]
    .filter(({ startAt }) => startAt > now())
    .sort((a, b) => a.startAt.localeCompare(b.startAt));
}

const isMeeting = ({ objectType }: Planned): boolean => objectType === 'meeting';

/** What says nothing of which one is meant. */
const ANY =
  /把|将|请|帮|[你我]|的|会议|会|下一?个|那[个场]|主持|[改推挪移延换]|推迟|延后|延期|提前|取消|一下|算了|\b(please|can|could|you|move|postpone|reschedule|push|cancel|back|by|i|want|to|my|the|next|meeting|call|with|at|on|it|that|this)\b|\p{P}/giu;
/** What points to something that was just spoken of. */
export const POINTS =
  /\b(it|that|this)\b|它|这[个场]|那[个场]|^\P{L}*(算了|不要了|不用了|取消\P{L}*$|never ?mind|forget it)/iu;

/** The next one that a person means by its name, its day, its time or its guests, or that was just spoken of. */
function meantBy(wish: Wish, words: string, { talk, named } = wish): Planned | undefined {
  const { day, from, isVague, rest } = timeIn(words);
  const fitting = changeableBy(wish).filter(
    ({ startAt, guestIds }) =>
      (!day || dayOf(startAt) === day) &&
      (!from || isVague || timeOf(startAt) === from) &&
      named.every(({ id }) => guestIds.includes(id)),
  );
  const isAboutMeeting = /会|\b(meeting|call)\b/i.test(words);
  const [known] = bestOf(isAboutMeeting ? fitting.filter(isMeeting) : fitting, rest, ({ title }) => title);
  if (known) return known;
  if (!named.length && rest.replace(ANY, '').trim()) return undefined;
  const next = fitting.find(isMeeting);
  if (isAboutMeeting && !POINTS.test(words)) return next;
  return spokenOf(talk, fitting) ?? (POINTS.test(words) ? undefined : next);
}

function whichOnes(wish: Wish): string {
  const { tell } = wish;
  const held = changeableBy(wish)
    .filter(isMeeting)
    .map(({ id, title, startAt }) => `${timeText(startAt)} ${link(title, `/meetings?focus=${id}`)}`);
  if (!held.length) return tell('接下来没有由你主持的会议。', 'You hold no meeting in the time to come.');
  return listed(
    tell('没有找到它。由你主持的会议有：', "I can't find that. These are the meetings that you hold:"),
    held,
  );
}

/** Leads to the new time: the last "to" of the sentence. */
const TARGET = /(?:到|改成|\bto\b)(?!.*(?:到|改成|\bto\b))/i;
/** Leads to how much earlier or later it is to be. */
const DELAY = /推迟|延后|延期|提前|往[后前]|\b(?:by|back)\b/i;

/** When something is to begin, "to 5 pm" or "by an hour". */
function targetIn(words: string, { startAt }: Planned) {
  const [, target] = words.split(TARGET);
  // "To 11" names an hour.
  if (target !== undefined) return timeIn(target.replace(/^\s*(?=\d{1,2}\P{L}*$)/u, 'at '));
  const amount = words.split(DELAY)[1]?.trim() ?? '';
  const [after, before] = /\p{Script=Han}/u.test(amount)
    ? [`${amount}后`, `${amount}前`]
    : [`in ${amount}`, `${amount} ago`];
  return timeIn(/提前|往前|\bearlier\b/i.test(words) ? before : after, startAt);
}

/** The card of a change, with all that stays as it is. */
function changed({ objectType, id: objectId, title, revision, ...planned }: Planned, startAt: string, endAt: string) {
  const { location, guestIds: participantIds, more } = planned;
  const guests = objectType === 'meeting' && { participantIds };
  const values = { ...more, ...guests, title, location: location ?? '', startAt, endAt };
  return [{ objectType, operation: 'modify' as const, objectId, title, targetRevision: revision, values }];
}

const whenAsked = ({ title }: Planned, tell: Tell): string =>
  tell(`「${title}」改到什么时候？`, `When shall “${title}” take place?`);

/** Says when, after the assistant has asked for it. */
export function answered(wish: Wish): Proposal {
  const { talk, time, tell } = wish;
  const asked = talk.messages.findLast(({ senderType }) => senderType === 'assistant')?.content.text;
  const planned = changeableBy(wish).find((one) => whenAsked(one, tell) === asked);
  return planned && (time.day || time.from) ? movedTo(planned, time) : [];
}

export function moved(wish: Wish): Proposal {
  const { words, tell } = wish;
  const [which = ''] = words.split(TARGET.test(words) ? TARGET : DELAY);
  const planned = meantBy(wish, which);
  if (!planned) return whichOnes(wish);
  const target = targetIn(words, planned);
  return target.day || target.from ? movedTo(planned, target) : whenAsked(planned, tell);
}

function movedTo(planned: Planned, { day, from, to, isVague }: Time): Proposal {
  const before = wallClock(planned.startAt);
  const startAt = ahead(day ?? before.slice(0, 10), from ?? before.slice(11));
  const length = Date.parse(planned.endAt) - Date.parse(planned.startAt);
  return changed(planned, startAt, to && !isVague ? `${startAt.slice(0, 10)}T${to}` : later(startAt, length));
}

/** Somebody else is to come. */
export function invited(wish: Wish): Proposal {
  if (!wish.named.length) return [];
  const meeting = meantBy(wish, wish.words, { ...wish, named: [] });
  if (!meeting || !isMeeting(meeting)) return whichOnes(wish);
  const guestIds = [...new Set([...meeting.guestIds, ...wish.named.map(({ id }) => id)])];
  return changed({ ...meeting, guestIds }, wallClock(meeting.startAt), wallClock(meeting.endAt));
}

export function cancelled(wish: Wish): Proposal {
  const planned = meantBy(wish, wish.words);
  if (!planned) return whichOnes(wish);
  const { objectType, id: objectId, title, revision: targetRevision, startAt, endAt } = planned;
  const values = { title, startAt: wallClock(startAt), endAt: wallClock(endAt) };
  return [{ objectType, operation: 'cancel', objectId, title, targetRevision, values }];
}
