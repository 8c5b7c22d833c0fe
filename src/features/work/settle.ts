import { ErrorCodes } from '@/contracts/errors';
import { ApiError } from '@/core/http/client';
import { t } from '@/i18n/locale';

/** What somebody asked of an object without getting an answer. */
type Lost = {
  /** What the object was to become. */
  wanted?: object;
  /** What was to be said of it, which can't be taken back. */
  said?: string;
};

const TIME = /^\d{4}-\d\d-\d\dT/;

/** Times are written in more than one way, and nothing may stand for an empty text. */
function meaningOf(value: unknown): string {
  if (typeof value !== 'string') return JSON.stringify(value ?? '');
  return JSON.stringify(TIME.test(value) ? Date.parse(value) : value.trim());
}

const says = (record: object, words: string): boolean => JSON.stringify(record).includes(JSON.stringify(words));

/**
 * For `writeOnce`, before other words go out: reads the object, and gives the revision that the lost try has made after
 * all, or 0. Whoever only corrects what can't be taken back learns that it has gone out.
 */
export async function settle(
  read: () => Promise<{ revision?: number } | null>,
  { wanted = {}, said }: Lost,
  isCorrection = true,
): Promise<number> {
  const fields = Object.entries(wanted);
  const now = fields.length || said ? await read() : null;
  const isThere = ([key, value]: [string, unknown]) =>
    !now || !(key in now) || meaningOf(Reflect.get(now, key)) === meaningOf(value);
  if (!now || !fields.every(isThere) || (said && !says(now, said))) return 0;
  if (said && isCorrection)
    throw new ApiError(ErrorCodes.TERMINAL_STATE, t('之前填写的内容已经提交：{text}', { text: said }), 409);
  return now.revision ?? 0;
}
