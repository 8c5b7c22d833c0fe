const PIECE = 4000;

const isHalf = (code: number): boolean => code >= 0xd800 && code < 0xdc00;

/** Cuts a long text where its lines end, or else its words, so that a list can draw what is in view. */
export function chunkText(text: string, size = PIECE): string[] {
  const pieces: string[] = [];
  let from = 0;
  while (text.length - from > size) {
    const piece = text.slice(from, from + size + 1);
    const end = Math.max(piece.lastIndexOf('\n'), 0) || Math.max(piece.lastIndexOf(' '), 0);
    // An emoji is made of two characters.
    const length = end || (isHalf(piece.charCodeAt(size - 1)) ? size - 1 : size);
    pieces.push(piece.slice(0, length));
    from += end ? length + 1 : length;
  }
  return [...pieces, text.slice(from)];
}
