import { isSame } from '@/core/is-same';

type Fields = Record<string, unknown>;

/** What somebody has put into a form, and what stood there when they began. */
export type Entered = { mine: Fields; over: Fields };

export const NOTHING: Entered = { mine: {}, over: {} };

/** The form as it is by now without them, and what has gone out without an answer, and perhaps arrived. */
type Around = { now: Fields; sent: Fields };

const fieldsOf = (some: Fields, read: (field: string) => unknown): Fields =>
  Object.fromEntries(Object.keys(some).map((field) => [field, read(field)]));

/** Whether somebody else has put something into a field since. */
const isNewer = ({ mine, over }: Entered, { now, sent }: Around, field: string): boolean =>
  ![over, mine, sent].some((known) => field in known && isSame(known[field], now[field]));

/** Of a list, one changes what one adds and takes away. */
const follow = (over: unknown[], mine: unknown[], now: unknown[]): unknown[] => [
  ...now.filter((one) => mine.includes(one) || !over.includes(one)),
  ...mine.filter((one) => !over.includes(one) && !now.includes(one)),
];

const valueNow = (entered: Entered, around: Around, field: string): unknown => {
  const [mine, over, now] = [entered.mine[field], entered.over[field], around.now[field]];
  const isList = Array.isArray(mine) && Array.isArray(over) && Array.isArray(now);
  return isList && isNewer(entered, around, field) ? follow(over, mine, now) : mine;
};

/** What they change by now, also by putting back what may yet arrive otherwise. */
export function changesOf(entered: Entered, around: Around): Fields {
  const { now, sent } = around;
  const values = fieldsOf(entered.mine, (field) => valueNow(entered, around, field));
  const isChange = ([field, value]: [string, unknown]) =>
    !isSame(value, now[field]) || (field in sent && !isSame(sent[field], now[field]));
  return Object.fromEntries(Object.entries(values).filter(isChange));
}

/** The texts that others have put in the place of theirs, which those are to replace. */
export const newerTexts = (entered: Entered, around: Around): Record<string, string> =>
  Object.fromEntries(
    Object.entries(around.now).flatMap(([field, text]) =>
      field in entered.mine && typeof text === 'string' && isNewer(entered, around, field) ? [[field, text]] : [],
    ),
  );

/** Words go on being held against what they were begun on; whatever else is chosen anew, against what shows. */
export function enter({ mine, over }: Entered, some: Fields, around: Around): Entered {
  const { now } = around;
  const isBegun = (field: string) =>
    field in over && typeof some[field] === 'string' && !isSame(mine[field], now[field]);
  const heldAgainst = { ...over, ...fieldsOf(some, (field) => (isBegun(field) ? over : now)[field]) };
  const changed = changesOf({ mine: { ...mine, ...some }, over: heldAgainst }, around);
  return { mine: changed, over: fieldsOf(changed, (field) => heldAgainst[field]) };
}
