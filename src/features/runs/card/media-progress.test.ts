import { eventOf } from '../run.fixture';
import { mediaFrameLayout, mediaGenerationInFlight, mediaPercentAt } from './media-progress';

const call = eventOf(5, { payload: { tool: 'generate_image' } });
const note = (seq: number, media: unknown) => eventOf(seq, { type: 'note', payload: { media } });

test('only the last note counts, and says the rest by default', () => {
  expect(mediaGenerationInFlight([call])).toMatchObject({ kind: 'image', expectedSeconds: 40, ratio: 1, noted: false });
  const notes = [note(6, { expectedSeconds: 60, count: 9, status: 'queued' }), note(8, { aspect: '16:9', count: 2.5 })];
  expect(mediaGenerationInFlight([call, ...notes])).toEqual({
    call: 5,
    kind: 'image',
    expectedSeconds: 40,
    ratio: 16 / 9,
    count: 3,
    queued: false,
    startedAt: Date.parse(notes[0]!.createdAt),
    noted: true,
  });
  const film = note(6, { kind: 'video', expectedSeconds: 3, count: 4, aspect: '0:1' });
  expect(mediaGenerationInFlight([call, film])).toMatchObject({ expectedSeconds: 5, count: 1, ratio: 16 / 9 });
});

test.each([
  ['its result', eventOf(7, { type: 'tool_result' }), false],
  ['another tool', eventOf(7), false],
  ['a change of status', eventOf(7, { type: 'status_change' }), true],
  ['a note that is none', note(7, [1]), true],
])('a picture under way and then %s', (_, next, goesOn) => {
  expect(mediaGenerationInFlight([call, next]) !== null).toBe(goesOn);
});

test('the estimate slows down and never ends', () => {
  const at = (seconds: number) => mediaPercentAt({ startedAt: 0, expectedSeconds: 40 }, seconds * 1000, 0);
  expect([0, 10, 20, 40, 80, 120, 160, 400, 100_000].map(at)).toEqual([0, 35, 57, 79, 91, 94, 95, 98, 99]);
  // The site's clock may be ahead, or say something that is no time.
  expect(mediaPercentAt({ startedAt: 9000, expectedSeconds: 40 }, 8000, 8000)).toBe(0);
  expect(mediaPercentAt({ startedAt: Number.NaN, expectedSeconds: 40 }, 18_000, 8000)).toBe(35);
});

test.each([
  [1, 1, 240, 1],
  [9 / 16, 1, 160, 1],
  [1, 3, 240, 2],
])('a ratio of %d, %d times, makes a frame %d wide', (ratio, count, width, cols) => {
  expect(mediaFrameLayout(ratio, count, 240, 160)).toEqual({ tiles: count, cols, width });
});
