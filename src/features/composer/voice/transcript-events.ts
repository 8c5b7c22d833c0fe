import { z } from 'zod';
import { t, tText } from '@/i18n/locale';

/** Why no text came of what was said, for people: in the site's own words when it gave any. */
export class TranscribeError extends Error {
  override name = 'TranscribeError';

  constructor(reason?: unknown) {
    super((typeof reason === 'string' && tText(reason)) || t('语音识别失败'));
  }
}

/** One step of a transcription: more text, the whole text at its end, or what went wrong. */
const TranscriptEvent = z.object({
  delta: z.string().optional().catch(undefined),
  text: z.string().optional().catch(undefined),
  done: z.literal(true).optional().catch(undefined),
  error: z.string().optional().catch(undefined),
});
export type TranscriptEvent = z.infer<typeof TranscriptEvent>;

/** Reads server-sent events from text that arrives cut at any place. */
export function createSseParser() {
  let rest = '';
  return {
    push(text: string): TranscriptEvent[] {
      const frames = (rest + text).split(/\r?\n\r?\n/);
      rest = frames.pop()!;
      return frames.flatMap(parseFrame);
    },
    /** The last event may lack the blank line behind it. */
    end: (): TranscriptEvent[] => parseFrame(rest),
  };
}

function parseFrame(frame: string): TranscriptEvent[] {
  const lines = frame.split(/\r?\n/).filter((line) => line.startsWith('data:'));
  const data = lines.map((line) => line.replace(/^data: ?/, '')).join('\n');
  try {
    return [TranscriptEvent.parse(JSON.parse(data))];
  } catch {
    return [];
  }
}

export function applyTranscriptEvent(text: string, event: TranscriptEvent): string {
  if (event.error !== undefined) throw new TranscribeError(event.error);
  return (event.done && event.text) || text + (event.delta ?? '');
}
