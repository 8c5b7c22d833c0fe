import { ErrorCodes } from '@/contracts/errors';
import { ApiError } from '@/core/http/client';
import { t } from '@/i18n/locale';

/** What somebody asked of an object without getting an answer. */
type Lost<Seen> = {
  /** What the object was to become. */
  wanted?: object;
  /** What was to be said of it, which can't be taken back. */
  said?: string;
  /** Whether the deed itself has been done: others may have said the same. */
  isDone?: (now: Seen) => boolean;
};

const TIME = /^\d{4}-\d\d-\d\dT/;

/** Times are written in more than one way, and nothing may stand for an empty text. */
function meaningOf(value: unknown): string {
  if (typeof value !== 'string') return JSON.stringify(value ?? '');
  return JSON.stringify(TIME.test(value) ? Date.parse(value) : value.trim());
}

/** Whether a record holds exactly these words. */
export const says = (record: object, words: string): boolean => JSON.stringify(record).includes(JSON.stringify(words));

/** Words that can't be taken back have gone out; whoever corrects them is told so. */
export class AlreadySaid extends ApiError {
  constructor(
    readonly said: string,
    readonly revision: number,
  ) {
    super(ErrorCodes.TERMINAL_STATE, t('之前填写的内容已经提交：{text}', { text: said }), 409);
  }
}

/**
 * For `writeOnce`: reads the object, and gives the revision that the lost try has made after all, or 0. Where its words
 * can't be taken back, those that are to go out now fail with `AlreadySaid` if they were meant in place of them, as a
 * correction.
 */
export async function settle<Seen extends { revision?: number }>(
  read: () => Promise<Seen | null>,
  { wanted = {}, said, isDone }: Lost<Seen>,
  isCorrection = true,
): Promise<number> {
  const fields = Object.entries(wanted);
  const now = fields.length || said || isDone ? await read() : null;
  const isThere = ([key, value]: [string, unknown]) =>
    !now || !(key in now) || meaningOf(Reflect.get(now, key)) === meaningOf(value);
  if (!now || !fields.every(isThere) || isDone?.(now) === false || (said && !says(now, said))) return 0;
  const { revision = 0 } = now;
  if (said && isCorrection) throw new AlreadySaid(said, revision);
  return revision;
}
