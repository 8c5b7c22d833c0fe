import { randomUUID } from 'node:crypto';
import { extractStickerToken } from '@/contracts/stickers';
import type { Person } from './enterprise';
import { replyTo } from './sample-replies';
import type { Talk, Talks } from './talks';

const wait = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));

/** Writes scripted answers piece by piece, as the real assistant does. */
export class Assistant {
  /** Between two pieces. */
  paceMs = 45;
  /** Counted in characters. */
  pieceLength = 4;
  /** The next answer breaks off half-way. */
  failsNext = false;
  private readonly stopped = new Set<string>();
  private isClosed = false;

  constructor(private readonly talks: Talks) {}

  /** Answers the last thing that the person wrote. */
  async answer(talk: Talk, person: Person): Promise<void> {
    const question = talk.messages.findLast(({ senderId }) => senderId === person.id)?.content.text ?? '';
    const reply = replyTo(question);
    const runId = randomUUID();
    const { id } = this.talks.append(talk, {
      senderType: 'assistant',
      senderId: person.assistantId,
      senderName: person.assistantName ?? `${person.name}的助理`,
      content: { text: '' },
      generation: { status: 'streaming', runId: null, startedAt: new Date().toISOString() },
    });

    const pieces = reply.text.match(new RegExp(`[^]{1,${this.pieceLength}}`, 'gu')) ?? [];
    const end = this.failsNext ? Math.ceil(pieces.length / 2) : pieces.length;
    const isFailing = this.failsNext;
    this.failsNext = false;
    for (const [index, piece] of pieces.slice(0, end).entries()) {
      await wait(this.paceMs);
      if (this.isClosed) return;
      if (this.stopped.delete(id)) return this.end(talk, id, 'stopped');
      this.talks.write(talk, id, piece);
      const delta = { runId, messageId: id, deltaSeq: index + 1, text: piece };
      this.talks.tell(talk, { type: 'run.delta', conversationId: talk.id, ...delta });
    }
    if (isFailing) return this.end(talk, id, 'failed');
    const { text, sticker } = extractStickerToken(reply.text);
    const { citations, sources } = reply;
    this.end(talk, id, 'complete', { text, ...(sticker && { sticker }), ...(citations && { citations, sources }) });
  }

  /** False when nothing is being written there any more. */
  stop(talk: Talk, messageId: string): boolean {
    const message = talk.messages.find(({ id }) => id === messageId);
    if (message?.generation?.status !== 'streaming') return false;
    this.stopped.add(messageId);
    return true;
  }

  close() {
    this.isClosed = true;
  }

  private end(talk: Talk, id: string, status: 'complete' | 'stopped' | 'failed', content?: Record<string, unknown>) {
    this.talks.patch(talk, id, { content, generation: { status, runId: null } });
    const message = talk.messages.find((one) => one.id === id);
    if (message && status === 'complete') this.talks.notify(talk, message);
  }
}
