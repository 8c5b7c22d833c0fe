import type { DraftEditValues } from '@/contracts/drafts';
import { momentOf } from '../moments';
import { isQuestion } from '../words/intentions';
import { namesNothing } from '../words/question';
import type { Draft, Plan } from './cards';
import { POINTS } from './changed-plans';
import { ahead, later, type Wish } from './wish';

/** Whether somebody goes on about what was just proposed, as "make it 4 pm" does. */
export const isAboutProposal = ({ words, time }: Wish): boolean =>
  !isQuestion(words) && !/开会|会议/.test(words) && (POINTS.test(words) || namesNothing(time.rest));

export const isDropped = ({ words }: Wish): boolean =>
  /取消|算了|不要了|\b(cancel|never ?mind|drop|forget)\b/i.test(words);

/** The same on another day or at another time; nothing when no time was said. */
export function atAnotherTime(wish: Wish, { id: _, status: __, ...plan }: Draft): Plan | undefined {
  const values = movedTo(wish, plan.values);
  return values && { ...plan, values };
}

function movedTo({ time: { day, from } }: Wish, values: DraftEditValues): DraftEditValues | undefined {
  const { startAt, endAt, plannedEndAt } = values;
  const before = startAt ?? plannedEndAt;
  if (!before || (!day && !from)) return undefined;
  const clock = ahead(day ?? before.slice(0, 10), from ?? before.slice(11));
  if (!startAt) return { ...values, plannedEndAt: clock };
  const length = Date.parse(momentOf(endAt)) - Date.parse(momentOf(startAt));
  return { ...values, startAt: clock, endAt: later(clock, length) };
}
