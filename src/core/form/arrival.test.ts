import { hasTaken } from './arrival';

const at = Date.parse('2027-03-01T10:00:00Z');
const [before, since] = ['2027-02-01T10:00:00Z', '2027-03-01T10:05:00Z'];

test.each<[string, object, boolean]>([
  ['was said before', { communications: [{ body: '好的', createdAt: before }] }, false],
  [
    'is said again',
    {
      communications: [
        { body: '好的', createdAt: before },
        { body: '好的', createdAt: since },
      ],
    },
    true,
  ],
  ['stands in what has changed since', { revision: 2, createdAt: before, updatedAt: since, reason: '好的' }, true],
  ['stands in what doesn’t tell when', { revision: 2, createdAt: before, participants: [{ feedback: '好的' }] }, true],
  ['was said on a card before', { thread: { items: [{ text: '好的', time: '2027-02-01 10:00' }] } }, false],
  ['is part of something else', { communications: [{ body: '好的，谢谢', createdAt: since }] }, false],
])('what one was writing, and %s', (_, record, hasArrived) => {
  expect(hasTaken(record, { words: ['好的 '], at })).toBe(hasArrived);
});
