import { randomUUID } from 'node:crypto';
import { PolishInput } from '@/contracts/conversations';
import { extractStickerToken } from '@/contracts/stickers';
import { type Draft, type Talk, Talks } from '../chats/talks';
import type { Person } from '../enterprise';
import { now } from '../moments';
import type { Site } from '../site';
import { polish } from './polish';
import { type Reply, replyTo } from './replies';

const wait = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));

type Sender = Pick<Draft, 'senderType' | 'senderId' | 'senderName'>;
/** Does what a person asks for. What it returns is said in the chat; without that it has said all itself. */
type Skill = (asked: { talk: Talk; person: Person; text: string }) => Reply | undefined;

/** Writes scripted answers piece by piece, as the real assistant does. */
export class Assistant {
  /** Between two pieces. */
  paceMs = 45;
  /** Counted in characters. */
  pieceLength = 4;
  /** The next answer breaks off half-way. */
  failsNext = false;
  private readonly talks: Talks;
  private readonly skills: [words: RegExp, skill: Skill][] = [];
  private readonly stopped = new Set<string>();
  private isClosed = false;

  constructor(site: Site) {
    const { on } = site;
    const talks = site.of(Talks);
    this.talks = talks;
    talks.onWritten((talk, writer, { mentions }) => {
      const isCalled = mentions?.some(({ type }) => type === 'my_assistant');
      if (talk.type === 'assistant' || talk.type === 'work' || isCalled) void this.answer(talk, writer);
    });
    on('POST /conversations/:id/messages/:messageId/stop', {}, ({ me, params }) => ({
      stopped: this.stop(talks.get(params.id!, me.id), params.messageId!),
    }));
    on('POST /conversations/:id/messages/:messageId/regenerate', {}, ({ me, params }) => {
      void this.answer(talks.get(params.id!, me.id), me);
    });
    on('POST /conversations/polish', { body: PolishInput }, ({ body }) => ({ text: polish(body.text) }));
  }

  /** Lets a family act when a person asks for it in plain words: `when(/约.*会议/, ({ person }) => …)`. */
  when(words: RegExp, skill: Skill) {
    this.skills.push([words, skill]);
  }

  /** Answers the last thing that the person wrote. */
  async answer(talk: Talk, person: Person): Promise<void> {
    const text = talk.messages.findLast(({ senderId }) => senderId === person.id)?.content.text ?? '';
    const skill = this.skills.find(([words]) => words.test(text))?.[1];
    const reply = skill ? skill({ talk, person, text }) : replyTo(text);
    if (reply) await this.say(talk, person, reply);
  }

  /** Writes as the assistant of a person. */
  say(talk: Talk, person: Person, reply: Reply): Promise<void> {
    const senderName = person.assistantName ?? `${person.name}的助理`;
    return this.write(talk, { senderType: 'assistant', senderId: person.assistantId, senderName }, reply);
  }

  async write(talk: Talk, sender: Sender, { text: written, ...more }: Reply): Promise<void> {
    const runId = randomUUID();
    const generation = { status: 'streaming', runId: null, startedAt: now() } as const;
    const { id } = this.talks.append(talk, { ...sender, content: { text: '' }, generation });

    const pieces = written.match(new RegExp(`[^]{1,${this.pieceLength}}`, 'gu')) ?? [];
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
    const { text, sticker } = extractStickerToken(written);
    this.end(talk, id, 'complete', { text, ...(sticker && { sticker }), ...more });
  }

  /** False when nothing is being written there any more. */
  private stop(talk: Talk, messageId: string): boolean {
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
