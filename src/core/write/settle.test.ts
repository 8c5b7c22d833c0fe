import { settle } from './settle';

const lost = { wanted: { title: '牙医 ', location: '', startAt: '2027-01-04T10:00:00+08:00' } };
const entry = { revision: 5, title: '牙医', location: null, startAt: '2027-01-04T02:00:00.000Z' };
const refused = { revision: 5, communications: [{ body: '没空' }] };

test.each([
  ['changed the object after all', entry, lost, true, 5],
  ['never came, and somebody else was there', { ...entry, title: '体检' }, lost, true, 0],
  ['said something, and another deed follows', refused, { said: '没空' }, false, 5],
  ['never came with its words', refused, { said: '没' }, true, 0],
  ['said what somebody else has said', refused, { said: '没空', isDone: () => false }, true, 0],
  ['was about something that is gone', null, lost, true, 0],
  ['had no words', entry, { wanted: {} }, true, 0],
])('a try without an answer that %s', async (_, now, before, isCorrection, revision) => {
  expect(await settle(async () => now, before, isCorrection)).toBe(revision);
});

test('corrected words do not seem to have gone out in place of the first ones', async () => {
  await expect(settle(async () => refused, { said: '没空' })).rejects.toThrow('之前填写的内容已经提交：没空');
});
