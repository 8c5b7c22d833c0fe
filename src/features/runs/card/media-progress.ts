import { lookupTable } from '@/contracts/lookup-table';
import type { RunEventDto } from '@/contracts/runs';
import { payloadOf } from '../step-payload';

type MediaKind = 'image' | 'video';

/** A picture or a video that a run is making. */
export type MediaInFlight = {
  /** The `seq` of the event with which it began. */
  call: number;
  kind: MediaKind;
  expectedSeconds: number;
  /** Width divided by height. */
  ratio: number;
  /** How many are made at once. */
  count: number;
  queued: boolean;
  /** Milliseconds; NaN when the site's time can't be read. */
  startedAt: number;
  /** The site has told more about it since it began. */
  noted: boolean;
};

const MEDIA_TOOLS = lookupTable<MediaKind>({ generate_image: 'image', generate_video: 'video' });
const DEFAULT_EXPECTED_SECONDS = { image: 40, video: 180 };
const DEFAULT_RATIO = { image: 1, video: 16 / 9 };
export const MAX_TILES = 4;

/** Each of them ends what the call before it had begun. */
const CLOSING: readonly RunEventDto['type'][] = ['tool_result', 'file_generated', 'error', 'need_input', 'handoff'];

const within = (value: number, least: number, most: number): number => Math.min(most, Math.max(least, value));

export function mediaGenerationInFlight(events: readonly RunEventDto[]): MediaInFlight | null {
  const at = events.findLastIndex(({ type }) => type === 'tool_call' || CLOSING.includes(type));
  const call = events[at];
  const toolKind = call?.type === 'tool_call' && MEDIA_TOOLS[payloadOf(call).tool ?? ''];
  if (!toolKind) return null;

  const notes = events.slice(at + 1).filter((event) => event.type === 'note' && payloadOf(event).media);
  const note = notes.length ? payloadOf(notes.at(-1)!).media! : {};
  const kind = note.kind ?? toolKind;
  const expected = note.expectedSeconds ?? 0;
  return {
    call: call.seq,
    kind,
    expectedSeconds: expected > 0 ? within(expected, 5, 1800) : DEFAULT_EXPECTED_SECONDS[kind],
    ratio: parseAspect(note.aspect) ?? DEFAULT_RATIO[kind],
    count: kind === 'video' ? 1 : within(Math.round(note.count ?? 1), 1, MAX_TILES),
    queued: note.status === 'queued',
    startedAt: Date.parse((notes[0] ?? call).createdAt),
    noted: notes.length > 0,
  };
}

/** Reads "16:9", "3/2" or "1.5 × 1". */
export function parseAspect(text: string | undefined): number | null {
  const [, width, height] = /^\s*(\d+(?:\.\d+)?)\s*[:/xX×]\s*(\d+(?:\.\d+)?)\s*$/.exec(text ?? '') ?? [];
  const ratio = Number(width) / Number(height);
  return ratio > 0 && ratio < Number.POSITIVE_INFINITY ? within(ratio, 0.25, 4) : null;
}

/** Rises fast up to the expected end and then ever more slowly, as nobody knows how long it really takes. */
export function estimatedProgress(elapsedMs: number, expectedSeconds: number): number {
  const t = Math.max(0, elapsedMs) / 1000 / expectedSeconds;
  return 0.9 * (1 - Math.exp(-2 * t)) + 0.09 * (1 - Math.exp(-t / 4));
}

type Timing = Pick<MediaInFlight, 'startedAt' | 'expectedSeconds'>;

/** A start that can't be read, or that is still to come, gives way to the fallback. */
export function mediaPercentAt({ startedAt, expectedSeconds }: Timing, now: number, fallbackStart: number): number {
  const start = startedAt <= now ? startedAt : fallbackStart;
  return Math.floor(estimatedProgress(now - start, expectedSeconds) * 100);
}

export type FrameLayout = { tiles: number; cols: number; width: number };

/** How the tiles lie in a frame that is at most `box` wide and high, but not narrower than `leastWidth`. */
export function mediaFrameLayout(ratio: number, count: number, box: number, leastWidth: number): FrameLayout {
  const cols = count > 1 ? 2 : 1;
  const rows = Math.ceil(count / cols);
  return { tiles: count, cols, width: Math.round(within((box * cols * ratio) / rows, leastWidth, box)) };
}
