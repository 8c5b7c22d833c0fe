import { ApiError } from '@/core/http/client';
import { fakeSite, type Route } from '@/core/http/fake-site.fixture';
import type { Outcome } from './settle';
import { postOnce, writeOnce } from './write-once';

const lost = () => Promise.reject(new ApiError('NETWORK', '', 0));
const refused = () => Promise.reject(new ApiError('REVISION_CONFLICT', '', 409));
const taken = () => Promise.resolve('done');

let names: string[];
beforeEach(() => {
  names = [];
});
/** What nothing shows of, unless told otherwise. */
const untold = { revision: 0, read: async () => null, shows: () => ({}) };
const press = (asked: unknown, write: () => Promise<unknown>, of = 'a meeting') => {
  const send = (actionId: string) => {
    names.push(actionId);
    return write();
  };
  return writeOnce(of, asked, send, untold).catch(() => 'failed');
};

test('an answer that is lost alone is asked for again, unnoticed', async () => {
  const answers = [lost, taken];
  expect(await press('cancel', () => answers.shift()!())).toBe('done');
  expect(names[0]).toBe(names[1]);
});

test.each([
  ['after a lost answer', lost, true],
  ['after an answer', taken, false],
  ['after a refusal', refused, false],
])('the same asked again %s', async (_, first, isSame) => {
  await press('cancel', first);
  await press('cancel', taken);
  expect(names[0] === names.at(-1)).toBe(isSame);
});

test.each([
  ['soon after a lost answer is its second try', 60_000, 1],
  ['the next day is meant anew', 86_400_000, 2],
])('what can be done any number of times and is asked for %s', async (_, laterMs, times) => {
  const urge = (answer: () => Promise<unknown>) => press('urge', answer, 'an approval');
  await urge(lost);
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + laterMs);
  await urge(taken);
  clock.mockRestore();
  expect(new Set(names).size).toBe(times);
});

test('what was asked otherwise meanwhile is no longer the first try', async () => {
  await press({ title: 'A' }, lost);
  await press({ title: 'B' }, taken);
  await press({ title: 'A' }, taken);
  await press({ title: 'A' }, taken, 'another meeting');
  expect(new Set(names).size).toBe(4);
});

test('other words build on what a lost try has made, also when their own answer is lost', async () => {
  // Right after a cut there is no line to look by either.
  const looks = [lost, async () => ({ revision: 3, title: 'A' })];
  const revisions: number[] = [];
  const save = (title: string, answer: () => Promise<unknown>) => {
    const write = (_: string, revision: number) => {
      revisions.push(revision);
      return answer();
    };
    const traces = {
      read: () => (looks.shift() ?? lost)(),
      shows: (wanted: string) => ({ wanted: { title: wanted } }),
    };
    return writeOnce('an entry', title, write, { revision: 0, ...traces }).catch(() => {});
  };
  await save('A', lost);
  await save('B', lost);
  await save('B', taken);
  expect([...new Set(revisions)]).toEqual([0, 3]);
});

describe('what failed', () => {
  const over = { revision: 3, status: 'over', log: ['A'] };
  const isDone = ({ status }: typeof over) => status === 'over';
  test.each<[string, () => Promise<unknown>, number, Outcome<typeof over>, boolean]>([
    ['a change that is there', lost, 2, { wanted: { status: 'over' } }, true],
    ['a change that was there before', lost, 3, { wanted: { status: 'over' } }, false],
    ['a change that another device has made, too', refused, 2, { wanted: { status: 'over' } }, false],
    ['words that are there', lost, 2, { said: 'A', isDone }, true],
    ['words for what somebody else has done', refused, 2, { said: 'A', isDone }, false],
    ['a deed that is done', lost, 3, { isDone }, true],
    ['a deed that another device has done', refused, 3, { isDone }, true],
    ['what looks like a deed that is done', lost, 2, { looksDone: isDone }, true],
    ['what may be the deed of somebody else', refused, 2, { looksDone: isDone }, false],
  ])('is done only if the object shows it: %s', async (told, answer, revision, outcome, isSo) => {
    const written = writeOnce(told, outcome, answer, { revision, read: async () => over, shows: () => outcome });
    expect(await written.catch(() => 'failed')).toBe(isSo ? undefined : 'failed');
  });
});

test('the word that it has been done already is no failure', async () => {
  await press('cancel', lost);
  const answer = await press('cancel', () => Promise.reject(new ApiError('DUPLICATE_ACTION', '', 409)));
  expect(answer).toBeUndefined();
});

describe('what has no name', () => {
  const over = { status: 409, body: { code: 'TERMINAL_STATE', message: '' } };
  const publish = (...answers: Route[]) => {
    fakeSite({ 'POST /publish': () => answers.shift() as typeof over });
    return postOnce('/publish').then(
      () => 'done',
      (error) => error.code,
    );
  };

  test('is done when it is over after a lost answer, at once or at the next press', async () => {
    expect(await publish('offline', over)).toBe('done');
    expect(await publish('offline', 'offline')).toBe('NETWORK');
    expect(await publish(over)).toBe('done');
  });

  test('was ended by somebody else when no answer was lost since', async () => {
    expect(await publish('offline', { body: {} })).toBe('done');
    expect(await publish(over)).toBe('TERMINAL_STATE');
  });
});
