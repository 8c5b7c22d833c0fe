import type { DraftEditValues } from '@/contracts/drafts';
import type { RecurrenceRule } from '@/contracts/schedules';
import type { Asked } from '../assistant/answers/question';
import { simplified, type Tell } from '../assistant/language';
import { peopleIn } from '../assistant/names';
import { dayAfter, type Time, timeIn, today } from '../assistant/times';
import type { Talk } from '../chats/talks';
import type { Person } from '../enterprise';
import { momentOf, now, wallClock, workday } from '../moments';
import type { Site } from '../site';
import type { Plan } from './cards';
import { topicOf } from './topic';

/** What somebody wants the assistant to prepare. */
export type Wish = {
  site: Site;
  talk: Talk;
  person: Person;
  text: string;
  /** The same in Simplified characters. */
  words: string;
  time: Time;
  /** The colleagues whom it names. */
  named: Person[];
  /** What it is about, as it was written; empty when it doesn't say. */
  topic: string;
  /** The same with the times in it. */
  matter: string;
  tell: Tell;
};

/** What is proposed, or a word on what is missing; no plan at all where something else is meant. */
export type Proposal = Plan[] | string;

export function wishOf(site: Site, asked: Asked): Wish {
  const { text, person } = asked;
  const words = simplified(text);
  const time = timeIn(words);
  const others = site.enterprise.people.filter((one) => one !== person && one.status === 'active');
  const { named, rest } = peopleIn(time.rest, others);
  return {
    ...asked,
    site,
    words,
    time,
    named,
    topic: topicOf(text, rest),
    matter: topicOf(text, peopleIn(words, others).rest),
  };
}

export const later = (clock: string, ms: number): string =>
  wallClock(new Date(Date.parse(momentOf(clock)) + ms).toISOString());

/** On a Wednesday, "to Wednesday" means the next one once the hour is over. */
export function ahead(day: string, clock: string): string {
  const start = `${day}T${clock}`;
  return start > wallClock(now()) ? start : `${dayAfter(day, 7)}T${clock}`;
}

/** The day and the time that somebody said; what wasn't said is as usual, on the next working day. */
export function startOf({ day, from }: Time, usual: string, workdays = 1): string {
  if (day) return `${day}T${from ?? usual}`;
  if (!from) return wallClock(workday(workdays, usual));
  const start = `${today()}T${from}`;
  return start > wallClock(now()) ? start : `${dayAfter(today(), 1)}T${from}`;
}

const REPEATED: [words: RegExp, freq: RecurrenceRule['freq']][] = [
  [/每天|每日|\bevery ?day\b/i, 'daily'],
  [/每个?(周|星期|礼拜)|\bevery (week|(mon|tues|wednes|thurs|fri|satur|sun)day)\b/i, 'weekly'],
  [/每个?月|\bevery month\b/i, 'monthly'],
];

/** How often something is to take place; nothing when it does so once. */
export function repetitionIn(words: string): RecurrenceRule | undefined {
  const freq = REPEATED.find(([known]) => known.test(words))?.[1];
  return freq && { freq };
}

export function spanOf(time: Time, usual: string): DraftEditValues {
  const startAt = startOf(time, usual);
  const endAt =
    time.to && !time.isVague ? `${startAt.slice(0, 10)}T${time.to}` : later(startAt, (time.minutes ?? 60) * 60_000);
  return { startAt, endAt };
}
