import type { TranscriptSegmentDto } from '@/contracts/meeting-records';
import type { MeetingTranscriptLine } from '@/contracts/realtime';

/** A line as it comes in while people speak; a later version of the same `seq` replaces it. */
export type LiveLine = Pick<MeetingTranscriptLine, 'seq' | 'text' | 'final' | 'speaker'> & {
  speakerEmployeeId: string | null;
};

export type TranscriptRow =
  { kind: 'segment'; key: string; segment: TranscriptSegmentDto } | { kind: 'live'; key: string; line: LiveLine };

/** What is stored, then what was only heard yet. */
export function mergeTranscript(segments: readonly TranscriptSegmentDto[], live: readonly LiveLine[]): TranscriptRow[] {
  const stored = new Set(segments.map(({ seq }) => seq));
  return [
    ...segments.map((segment): TranscriptRow => ({ kind: 'segment', key: segment.id, segment })),
    ...live
      .filter(({ seq, text }) => !stored.has(seq) && text.trim() !== '')
      .map((line): TranscriptRow => ({ kind: 'live', key: `live-${line.seq}`, line })),
  ];
}

/** The lines with a new one, or a new version of one, in its place. */
export const withLine = (lines: readonly LiveLine[], added: LiveLine): LiveLine[] =>
  [...lines.filter(({ seq }) => seq !== added.seq), added].sort((a, b) => a.seq - b.seq);
