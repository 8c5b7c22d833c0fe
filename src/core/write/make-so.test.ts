import { ApiError } from '@/core/http/client';
import { makeSo } from './make-so';

const taken = async () => 'done';
const failing = (code: string, status: number) => () => Promise.reject(new ApiError(code, '', status));
const lost = failing('NETWORK', 0);
const over = failing('TERMINAL_STATE', 409);
const gone = failing('NOT_FOUND', 404);
const invalid = failing('VALIDATION_FAILED', 400);

test.each<[string, (() => Promise<unknown>)[], boolean | 'unknown', unknown]>([
  ['is answered', [taken], false, 'done'],
  ['is answered at the second try', [lost, taken], false, 'done'],
  ['had been done before its answer was lost', [lost, over], true, undefined],
  ['is so, whatever the line carries', [lost, lost], true, undefined],
  ['somebody else has done', [over], true, undefined],
  ['somebody else has taken away', [gone], true, undefined],
  ['got no answer, and isn’t so', [lost, lost], false, 'NETWORK'],
  ['came too late', [over], false, 'TERMINAL_STATE'],
  ['may have come too late', [lost, over], 'unknown', 'NETWORK'],
  ['the site won’t have, though it looks like it', [invalid], true, 'VALIDATION_FAILED'],
])('what %s', async (_, answers, isSo, outcome) => {
  const made = makeSo(
    () => answers.shift()!(),
    async () => (isSo === 'unknown' ? lost() : isSo),
  );
  expect(await made.catch((error) => error.code)).toBe(outcome);
});
