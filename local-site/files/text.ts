const BYTE_ORDERS = { 'utf-16le': [0xff, 0xfe], 'utf-16be': [0xfe, 0xff] };

function decoded(data: Buffer, encoding: string): string | null {
  try {
    return new TextDecoder(encoding, { fatal: true }).decode(data);
  } catch {
    return null;
  }
}

/** What a file says, in whichever of the usual encodings it was saved; null unless it is a text. */
export function textOf(data: Buffer): string | null {
  const marked = Object.entries(BYTE_ORDERS).find(([, mark]) => mark.every((byte, index) => data[index] === byte));
  if (marked) return decoded(data, marked[0]);
  return data.includes(0) ? null : (decoded(data, 'utf-8') ?? decoded(data, 'gb18030'));
}
