import { messageOf } from '@/features/messages/message.fixture';
import { Eyes } from './eyes';
import { buildRows } from './message-rows';

const TEN = Array.from({ length: 10 }, (_, index) => messageOf(index + 1));

/** What is left to be seen where messages 4 to 10 are new, after one view of the rows after another. */
function after(...views: { from: number; to: number; isByHand?: boolean }[]) {
  const eyes = new Eyes();
  const rows = buildRows(TEN, 4);
  for (const { from, to, isByHand } of views) {
    eyes.look(rows, 'id4', new Set(rows.slice(from - 1, to).map(({ key }) => key)), isByHand);
  }
  return [eyes.unseen, eyes.seenUpTo(`id${views.at(-1)!.to}`)];
}

test.each([
  ['whoever begins at the first new one has seen no more than what shows', after({ from: 4, to: 6 }), [null, 6]],
  ['whoever is led to the end has missed what is above', after({ from: 8, to: 10 }), ['above', 0]],
  [
    'also if they move a little there',
    after({ from: 8, to: 10 }, { from: 7, to: 9, isByHand: true }, { from: 8, to: 10, isByHand: true }),
    ['above', 0],
  ],
  ['and has seen all of it once they have been there', after({ from: 8, to: 10 }, { from: 3, to: 5 }), [null, 5]],
  ['a quick hand passes it unseen', after({ from: 1, to: 3 }, { from: 8, to: 10, isByHand: true }), [null, 10]],
  ['which nothing else does', after({ from: 1, to: 3 }, { from: 8, to: 10 }), ['above', 0]],
])('%s', (_, seen, expected) => expect(seen).toEqual(expected));
