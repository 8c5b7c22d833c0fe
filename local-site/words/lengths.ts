/** Not "in an hour", which says when. */
export const LENGTH = new RegExp(
  [
    '(?<chinese>[\\d.]+|[一二两三四五六七八九十半]+) ?个?(?<unit>分钟|小时)(?![之以]?[后前内])',
    '(?<!\\bin )\\b(?<english>half an|half|an?|one|two|three|[\\d.]+)[ -]?(?<measure>minutes?|mins?|hours?|h)\\b',
  ].join('|'),
  'i',
);
const NUMBERS: Record<string, number> = {
  a: 1,
  an: 1,
  one: 1,
  two: 2,
  three: 3,
  half: 0.5,
  'half an': 0.5,
  半: 0.5,
  两: 2,
};

/** "45", "two" and "四十五" */
export function numberOf(written: string): number {
  const known = NUMBERS[written.toLowerCase()] ?? Number(written);
  if (known) return known;
  const [ones = 0, tens = 0] = written
    .split('十')
    .map((digit) => '一二三四五六七八九'.indexOf(digit || ' ') + 1)
    .reverse();
  return written.includes('十') ? (tens || 1) * 10 + ones : ones;
}

/** How long something is to last. */
export function minutesIn(words: string): number | undefined {
  const { chinese, english, unit, measure } = LENGTH.exec(words)?.groups ?? {};
  const number = chinese ?? english;
  return number ? numberOf(number) * (/小时|^h/i.test(unit ?? measure!) ? 60 : 1) : undefined;
}
