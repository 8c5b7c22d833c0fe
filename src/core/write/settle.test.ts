import { type Outcome, settle } from './settle';

const changed = { wanted: { title: '牙医 ', location: '', startAt: '2027-01-04T10:00:00+08:00' } };
const entry = { revision: 5, title: '牙医', location: null, startAt: '2027-01-04T02:00:00.000Z' };
const refusal = { said: '没空', corrects: 'reject' };
const refused = { revision: 5, communications: [{ body: '没空' }] };

/** What became of a try without an answer, when another one is to follow it. */
const settled = (now: object | null, lost: Outcome<object>, next: Outcome<object> = {}) =>
  settle(lost, next, { read: async () => now, shows: (outcome) => outcome });

test.each<[string, object | null, Outcome<object>, Outcome<object>, number]>([
  ['changed the object after all', entry, changed, changed, 5],
  ['never came, and somebody else was there', { ...entry, title: '体检' }, changed, changed, 0],
  ['said something, and another deed follows', refused, refusal, { corrects: 'accept' }, 5],
  ['said something beside which more can be said', refused, { said: '没空' }, { said: '没' }, 5],
  ['never came with its words', refused, { ...refusal, said: '没' }, refusal, 0],
  ['said what somebody else has said', refused, { ...refusal, isDone: () => false }, refusal, 0],
  ['was about something that is gone', null, changed, changed, 0],
  ['had no words', entry, { wanted: {} }, changed, 0],
])('a try without an answer that %s', async (_, now, lost, next, revision) => {
  expect(await settled(now, lost, next)).toBe(revision);
});

test('corrected words do not seem to have gone out in place of the first ones', async () => {
  await expect(settled(refused, refusal, { ...refusal, said: '没' })).rejects.toThrow('之前填写的内容已经提交：没空');
});
