import type { CallTranscriptSegmentDto } from '@/contracts/calls';
import { formatClock } from '@/i18n/date-texts';

/** One that isn't final yet may still change. */
export type CallLine = CallTranscriptSegmentDto & { final: boolean };

/** What is stored, and what was only heard yet. */
export function mergeCallTranscript(
  stored: readonly CallTranscriptSegmentDto[],
  live: readonly CallLine[],
): CallLine[] {
  const known = new Set(stored.map(({ seq }) => seq));
  const heard = live.filter(({ seq, text }) => !known.has(seq) && text.trim() !== '');
  return [...stored.map((line) => ({ ...line, final: true })), ...heard].sort((a, b) => a.seq - b.seq);
}

/** Where in the call a line begins. */
export const lineTime = (startMs: CallLine['startMs']): string | null =>
  startMs !== null && Number.isFinite(startMs) ? formatClock(startMs / 1000) : null;
