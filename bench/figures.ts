const rounded = new Intl.NumberFormat('en', { maximumSignificantDigits: 3 });

/** Prints a figure. One that exceeds its aim gets a cross, by which `npm run bench` knows that it has to fail. */
export function figure(what: string, value: number, unit = '', { atMost = Number.POSITIVE_INFINITY } = {}) {
  const hasAim = Number.isFinite(atMost);
  const sign = !hasAim ? '·' : value <= atMost ? '✓' : '✗';
  console.log(`${sign} ${what}: ${rounded.format(value)}${unit}${hasAim ? `, at most ${atMost}` : ''}`);
}
