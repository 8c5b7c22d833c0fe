import type { DraftEditValues } from '@/contracts/drafts';
import type { RecurrenceRule } from '@/contracts/schedules';
import type { Person } from '../enterprise';
import { momentOf, now, wallClock, workday } from '../moments';
import type { Site } from '../site';
import { peopleIn } from '../words/names';
import { type Asked, othersOf, type Question, questionOf } from '../words/question';
import { dayAfter, type Time, today } from '../words/times';
import type { Plan } from './cards';
import { topicOf } from './topic';

/** What somebody wants the assistant to prepare. */
export type Wish = Question & {
  /** The colleagues whom it names. */
  named: Person[];
  /** What it is about, as it was written; empty when it doesn't say. */
  topic: string;
  /** The same with the times in it. */
  matter: string;
};

/** What is proposed, or a word on what is missing; no plan at all where something else is meant. */
export type Proposal = Plan[] | string;

export function wishOf(site: Site, asked: Asked): Wish {
  const question = questionOf(site, asked);
  const { text, words, time } = question;
  const others = othersOf(question);
  const { named, rest } = peopleIn(time.rest, others);
  return {
    ...question,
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
