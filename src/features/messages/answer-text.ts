import { tLines } from '@/i18n/locale';

/** Bare words, such as a name or a state, have none of these. */
const SENTENCE_MARKS = /[，。！？：；…「【（\d]/;

const inOwnLanguage = (line: string): string => (SENTENCE_MARKS.test(line) ? tLines(line) : line);

/**
 * What an assistant says. The site's own messages begin with a sentence of its own, and are translated; anything else is
 * the assistant's, which writes in the language that one asked for, and may quote words that the site uses, too.
 */
export function answerText(text: string | null | undefined): string {
  const lines = (text ?? '').split('\n');
  const first = lines.find((line) => line.trim());
  const isFromSite = first !== undefined && inOwnLanguage(first) !== first;
  return isFromSite ? lines.map(inOwnLanguage).join('\n') : (text ?? '');
}
