const svg = (width: number, height: number, shapes: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}" font-family="sans-serif"><rect width="100%" height="100%" fill="#fff"/>${shapes}</svg>`;

/** A page of a document; below the text, grey lines stand for what follows it. */
export function drawPage(heading: string, text: string): string {
  const lines = text.split('\n').flatMap((paragraph) => paragraph.match(/.{1,29}/gu) ?? ['']);
  const drawn = Array.from({ length: 21 }, (_, index) => {
    const y = 150 + index * 28;
    const width = index % 6 === 5 ? 220 : 470;
    return index > lines.length
      ? `<rect x="64" y="${y - 12}" width="${width}" height="10" rx="2" fill="#E4E4E4"/>`
      : `<text x="64" y="${y}" font-size="16">${lines[index] ?? ''}</text>`;
  });
  return svg(600, 800, `<text x="64" y="100" font-size="22" font-weight="600">${heading}</text>${drawn.join('')}`);
}

/** A chart of percentages. */
export function drawBars(bars: [label: string, value: number][]): string {
  const drawn = bars.map(([label, value], index) => {
    const x = 90 + index * 180;
    const top = 270 - value * 30;
    return `<rect x="${x}" y="${top}" width="80" height="${value * 30}" rx="4" fill="#6828F3"/><text x="${x + 40}" y="${top - 10}">${value}%</text><text x="${x + 40}" y="300">${label}</text>`;
  });
  return svg(600, 330, `<g font-size="18" text-anchor="middle">${drawn.join('')}</g>`);
}
