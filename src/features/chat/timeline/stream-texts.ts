import type { ServerEvent } from '@/contracts/realtime';

/** How long streamed pieces wait for their message to arrive. */
export const ORPHAN_WINDOW_MS = 10_000;
const IGNORED_MAX = 200;
/** Shorter texts meet by chance. */
const MIN_OVERLAP = 6;

type Delta = Extract<ServerEvent, { type: 'run.delta' }>;
type Update = Extract<ServerEvent, { type: 'conversation.message.updated' }>;

type Stream = {
  /** What was heard from the start on, until a piece was lost. */
  beginning: string;
  /** What was heard since; null while nothing is lost. */
  rest: string | null;
  lastDelta: number;
  since: number;
};

/** Joins pieces that were heard half-way to the text before them, where the two meet; until they do, that text stands alone. */
function joined(text: string, pieces: string): string {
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

  /**
   * Takes in a piece. "stale" when it is a repeat, comes late or belongs elsewhere; "skipped" when others before it are
   * lost, so that only the site can tell what stands between.
   */
  add({ messageId, deltaSeq, text }: Delta, isHeld: boolean, now = Date.now()): 'next' | 'skipped' | 'stale' {
    if (isHeld) this.ignored.delete(messageId);
    const stream = this.streams.get(messageId) ?? { beginning: '', rest: null, lastDelta: 0, since: now };
    if (this.ignored.has(messageId) || deltaSeq <= stream.lastDelta) return 'stale';
    const isNext = deltaSeq === stream.lastDelta + 1;
    const { beginning, rest } = stream;
    const heard = isNext && rest === null ? { beginning: beginning + text } : { rest: isNext ? rest + text : text };
    this.streams.set(messageId, { ...stream, ...heard, lastDelta: deltaSeq });
    return isNext ? 'next' : 'skipped';
  }

  /** What a reply reads so far, given the text that the site last sent. */
  textOf(messageId: string, sent: string): string {
    const stream = this.streams.get(messageId);
    if (!stream) return sent;
    const known = stream.beginning.startsWith(sent) ? stream.beginning : sent;
    return stream.rest === null ? known : joined(known, stream.rest);
  }

  forget(messageId: string) {
    this.streams.delete(messageId);
  }

  /** Follows a change of the message: a reply that has ended or begins anew drops its pieces. */
  follow({ messageId, patch: { content, generation } }: Update) {
    const hasEnded = generation !== undefined && generation.status !== 'streaming';
    const text = content?.text;
    const beginsAnew = typeof text === 'string' && (!text || !this.streams.get(messageId)?.beginning.startsWith(text));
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
