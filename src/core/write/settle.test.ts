import { type Outcome, type Revised, settle } from './settle';

const changed = { wanted: { title: '牙医 ', location: '', startAt: '2027-01-04T10:00:00+08:00' } };
const entry = { revision: 5, title: '牙医', location: null, startAt: '2027-01-04T02:00:00.000Z' };
const refusal = { said: '没空', corrects: 'reject' };
const refused = { revision: 5, communications: [{ body: '没空' }] };

type Seen = Revised & { title?: string };
/** As the person saw it before either try. */
const seen = { revision: 3, title: '感冒', location: null, startAt: '2027-01-04T01:00:00.000Z' };

/** On which revision another write builds, after one without an answer. */
async function settled(now: Seen | null, lost: Outcome<Seen>, next: Outcome<Seen> = {}) {
  const known = await settle(lost, next, seen as Seen, { read: async () => now, shows: (it) => it, about: () => [] });
  return known.revision;
}

test.each<[string, Seen | null, Outcome<Seen>, Outcome<Seen>, number]>([
  ['changed the object after all', entry, changed, { wanted: { title: '拔牙' } }, 5],
  ['never came, and somebody else was there', { ...entry, title: '体检' }, changed, changed, 3],
  [
    'never came, and somebody else was at something else',
    { ...entry, title: '感冒' },
    changed,
    { wanted: { title: '牙医' } },
    5,
  ],
  ['said something, and another deed follows', refused, refusal, { corrects: 'accept' }, 5],
  ['said something beside which more can be said', refused, { said: '没空' }, { said: '没' }, 5],
  ['said what somebody else has said', refused, { ...refusal, isDone: () => false }, refusal, 5],
  ['was about something that is gone', null, changed, changed, 3],
])('a try without an answer that %s', async (_, now, lost, next, revision) => {
  expect(await settled(now, lost, next)).toBe(revision);
});

test('corrected words do not seem to have gone out in place of the first ones', async () => {
  await expect(settled(refused, refusal, { ...refusal, said: '没' })).rejects.toThrow('之前填写的内容已经提交：没空');
});
