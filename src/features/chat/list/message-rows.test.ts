import { messageOf } from '@/features/messages/message.fixture';
import { buildRows } from './message-rows';

const at = (year: number, month: number, day: number, hour: number, minute: number, second = 0) =>
  new Date(year, month - 1, day, hour, minute, second);
const NOW = at(2026, 3, 9, 18, 0);
const rowsAt = (...dates: Date[]) =>
  buildRows(
    dates.map((date, index) => messageOf(index + 1, { createdAt: date.toISOString() })),
    2,
    NOW,
  );

test('tells the time where it is worth telling', () => {
  const rows = rowsAt(
    at(2025, 12, 31, 23, 59),
    at(2026, 1, 1, 0, 0),
    at(2026, 3, 8, 23, 59),
    at(2026, 3, 9, 0, 1),
    at(2026, 3, 9, 0, 5, 59),
    at(2026, 3, 9, 0, 10, 59),
  );
  const dividers = ['2025年12月31日 23:59', '1月1日 00:00', '昨天 23:59', '今天 00:01', null, '00:10'];
  expect(rows.map(({ divider }) => divider)).toEqual(dividers);
  expect(rows.map(({ unreadMarker }) => unreadMarker)).toEqual([false, true, false, false, false, false]);
});

test('a row stays the same as long as it shows the same', () => {
  const messages = [1, 2, 3].map((seq) => messageOf(seq, { createdAt: at(2026, 3, 9, 12, seq).toISOString() }));
  const first = buildRows(messages, null, NOW);
  const grown = [messages[0]!, { ...messages[1]!, content: { text: 'more' } }, messages[2]!];
  const second = buildRows(grown, 3, NOW);
  expect(second.map((row, index) => row === first[index])).toEqual([true, false, false]);
  expect(buildRows(grown, 3, at(2026, 3, 10, 9, 0))[0]?.divider).toMatch(/^昨天/);
});
