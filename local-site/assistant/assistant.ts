import { randomUUID } from 'node:crypto';
import { PolishInput } from '@/contracts/conversations';
import { extractStickerToken } from '@/contracts/stickers';
import { matchLocale } from '@/i18n/ui-locale';
import { type Draft, type Talk, Talks } from '../chats/talks';
import type { Person } from '../enterprise';
import { now } from '../moments';
import type { Site } from '../site';
import { answering, scriptOf, simplified, traditional } from '../words/language';
import type { Asked } from '../words/question';
import { readable } from '../words/reading';
import { guessAt } from './guesses';
import { polish } from './polish';
import { answerTo } from './questions';
import { atALoss, type Reply, replyTo } from './replies';

const wait = (ms: number) => new Promise<void>((done) => void setTimeout(done, ms));

type Sender = Pick<Draft, 'senderType' | 'senderId' | 'senderName'>;
/**
 * Does what a person asks for. What it returns is said in the chat; without that it has said all itself. With null it
 * leaves the matter to the others.
 */
type Skill = (asked: Asked) => Reply | undefined | null;

/** Writes scripted answers piece by piece, as the real assistant does. */
export class Assistant {
  /** Between two pieces. */
  paceMs = 45;
  /** Counted in characters. */
  pieceLength = 4;
  private readonly talks: Talks;
  private readonly skills: [words: RegExp, skill: Skill][] = [];
  private readonly stopListeners: ((messageId: string) => void)[] = [];
  private isClosed = false;

  constructor(private readonly site: Site) {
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

  /**
   * Lets a family act when a person asks for it in plain words: `when(/约.*会议/, ({ person }) => …)`. Whatever script
   * that was written in, the words are looked for in Simplified characters.
   */
  when(words: RegExp, skill: Skill) {
    this.skills.push([words, skill]);
  }

  /** Answers the last thing that the person wrote. */
  async answer(talk: Talk, person: Person): Promise<void> {
    const said = talk.messages.flatMap(({ senderId, content }) => (senderId === person.id && content.text) || []);
    const text = readable(said.at(-1) ?? '');
    // A question mark alone has no language.
    const tell = answering(said.findLast((one) => /\p{L}/u.test(one)) ?? '');
    const asked = { talk, person, text, tell };
    const reply = answerTo(this.site, asked) ?? this.act(asked);
    if (reply) await this.say(talk, person, reply);
  }

  private act(asked: Asked): Reply | undefined {
    const written = simplified(asked.text);
    for (const [words, skill] of this.skills) {
      const reply = words.test(written) ? skill(asked) : null;
      if (reply !== null) return reply;
    }
    return replyTo(asked) ?? guessAt(this.site, asked) ?? atALoss(asked);
  }

  /** Writes as the assistant of a person. */
  say(talk: Talk, person: Person, reply: Reply): Promise<void> {
    const senderName = person.assistantName ?? `${person.name}的助理`;
    return this.write(talk, { senderType: 'assistant', senderId: person.assistantId, senderName }, reply);
  }

  async write(talk: Talk, sender: Sender, reply: Reply): Promise<void> {
    const generation = { status: 'streaming', runId: null, startedAt: now() } as const;
    const { id } = this.talks.append(talk, { ...sender, content: { text: '' }, generation });
    await this.writeInto(talk, id, reply);
  }

  /** Writes a message that stands there already, empty; false when it did not come to its end. */
  async writeInto(talk: Talk, id: string, { text: reply, ...more }: Reply): Promise<boolean> {
    const runId = randomUUID();
    const written = this.isTraditional(talk) ? traditional(reply, this.site.enterprise.people) : reply;
    // Nobody sees the address of a link being written.
    const pieces = written.match(new RegExp(`\\]\\(\\S*\\)|(?:(?!\\]\\()[^]){1,${this.pieceLength}}`, 'gu')) ?? [];
    for (const [index, piece] of pieces.entries()) {
      await wait(this.paceMs);
      if (this.isClosed || !isWriting(talk, id)) return false;
      this.talks.write(talk, id, piece);
      const delta = { runId, messageId: id, deltaSeq: index + 1, text: piece };
      this.talks.tell(talk, { type: 'run.delta', conversationId: talk.id, ...delta });
    }
    const { text, sticker } = extractStickerToken(written);
    this.end(talk, id, 'complete', { text, ...(sticker && { sticker }), ...more });
    return true;
  }

  /** Many sentences are the same in both scripts: then the app's language tells, or what was written before. */
  private isTraditional({ messages }: Talk): boolean {
    const asked = messages.filter(({ senderType }) => senderType === 'user').slice(-5);
    const [last = '', ...before] = asked.map(({ content }) => content.text ?? '').reverse();
    const locale = matchLocale((this.site.enterprise.languages.get(asked.at(-1)?.senderId ?? '') ?? '').split(','));
    const script = scriptOf(last) ?? (locale === 'en' ? before.map(scriptOf).find(Boolean) : locale);
    return script === 'zh-Hant';
  }

  /** Whoever works on a message must end that when somebody stops it. */
  onStopped(listener: (messageId: string) => void) {
    this.stopListeners.push(listener);
  }

  /** False when nothing is being written there any more. */
  private stop(talk: Talk, messageId: string): boolean {
    if (!isWriting(talk, messageId)) return false;
    this.end(talk, messageId, 'stopped');
    for (const listener of this.stopListeners) listener(messageId);
    return true;
  }

  close() {
    this.isClosed = true;
  }

  private end(talk: Talk, id: string, status: 'complete' | 'stopped' | 'failed', content?: Record<string, unknown>) {
    const { runId = null } = messageIn(talk, id)?.generation ?? {};
    this.talks.patch(talk, id, { content, generation: { status, runId } });
    this.talks.touch(talk);
    const message = messageIn(talk, id);
    if (message && status === 'complete') this.talks.notify(talk, message);
  }
}

const messageIn = (talk: Talk, id: string) => talk.messages.find((message) => message.id === id);

const isWriting = (talk: Talk, id: string): boolean => messageIn(talk, id)?.generation?.status === 'streaming';
