import type { ServerEvent } from '@/contracts/realtime';

/** How long streamed pieces wait for their message to arrive. */
export const ORPHAN_WINDOW_MS = 10_000;
const IGNORED_MAX = 200;
/** Shorter texts meet by chance. */
const MIN_OVERLAP = 6;

type Delta = Extract<ServerEvent, { type: 'run.delta' }>;
type Update = Extract<ServerEvent, { type: 'conversation.message.updated' }>;
type Stream = { text: string; lastDelta: number; since: number };

/**
 * What a reply reads so far, from the text that the site last sent and the pieces heard since. Pieces heard from the
 * start are the whole text. Those of a reply that was opened half-way continue the site's text where the two meet;
 * until they do, the site's text stands alone.
 */
export function continuedText(text: string, pieces: string): string {
  if (pieces.startsWith(text)) return pieces;
  const start = pieces.slice(0, MIN_OVERLAP);
  for (let at = text.indexOf(start); at >= 0; at = text.indexOf(start, at + 1)) {
    if (pieces.startsWith(text.slice(at))) return text.slice(0, at) + pieces;
  }
  return text;
}

/** The pieces of the replies that are being written, by message id. */
export class StreamTexts {
  private readonly streams = new Map<string, Stream>();
  /** Messages of other conversations and pieces that waited in vain, the latest last. */
  private readonly ignored = new Set<string>();

  /** Takes in a piece; false when it is a repeat, comes late or belongs elsewhere. */
  add({ messageId, deltaSeq, text }: Delta, isHeld: boolean, now = Date.now()): boolean {
    if (isHeld) this.ignored.delete(messageId);
    const stream = this.streams.get(messageId) ?? { text: '', lastDelta: 0, since: now };
    if (this.ignored.has(messageId) || deltaSeq <= stream.lastDelta) return false;
    this.streams.set(messageId, { ...stream, text: stream.text + text, lastDelta: deltaSeq });
    return true;
  }

  textOf(messageId: string): string | undefined {
    return this.streams.get(messageId)?.text;
  }

  forget(messageId: string) {
    this.streams.delete(messageId);
  }

  /** Follows a change of the message: a reply that has ended or begins anew drops its pieces. */
  follow({ messageId, patch: { content, generation } }: Update) {
    const hasEnded = generation !== undefined && generation.status !== 'streaming';
    const text = content?.text;
    const beginsAnew = typeof text === 'string' && (!text || !this.textOf(messageId)?.startsWith(text));
    if (hasEnded || beginsAnew) this.forget(messageId);
  }

  ignore(messageId: string) {
    this.forget(messageId);
    this.ignored.delete(messageId);
    this.ignored.add(messageId);
    const [oldest] = this.ignored;
    if (oldest !== undefined && this.ignored.size > IGNORED_MAX) this.ignored.delete(oldest);
  }

  /** Drops what waited too long for its message; true while something still waits. */
  awaitMessages(isHeld: (messageId: string) => boolean, now = Date.now()): boolean {
    const orphans = [...this.streams].filter(([id]) => !isHeld(id));
    const expired = orphans.filter(([, { since }]) => now - since >= ORPHAN_WINDOW_MS);
    for (const [id] of expired) this.ignore(id);
    return orphans.length > expired.length;
  }
}
