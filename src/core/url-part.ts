/** Half an emoji, as remains of a text that was cut in the middle of one. */
const HALF_CHARACTER = /[\uD800-\uDFFF]/gu;

export const isWellFormed = (text: string): boolean => text.search(HALF_CHARACTER) < 0;

/** Writes a text into an address, whoever it comes from: `encodeURIComponent` itself throws at half an emoji. */
export const urlPart = (text: string): string => encodeURIComponent(text.replace(HALF_CHARACTER, '\uFFFD'));
