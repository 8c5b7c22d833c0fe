import { randomUUID } from 'node:crypto';
import {
  AnswerCallInput,
  CALL_ROOM_NAME_PREFIX,
  CALL_TERMINAL_STATUSES,
  type CallDto,
  type CallJoinDto,
  type CallRecordContent,
  type CallStatus,
  type CallTranscriptSegmentDto,
  StartCallInput,
  StartGroupCallInput,
} from '@/contracts/calls';
import { type Talk, Talks } from '../chats/talks';
import type { Person } from '../enterprise';
import { type Call as Asked, notFound, Problem } from '../http';
import { now } from '../moments';
import { Notifications } from '../notifications/notifications';
import { Rooms } from '../rooms/rooms';
import type { Site } from '../site';
import { lineOf, outcomeOf } from './samples';

type VoiceCall = {
  dto: CallDto;
  talk: Talk;
  lines: CallTranscriptSegmentDto[];
  /** Whoever is in the call, and when they were last seen in its room. */
  seen: Map<string, number>;
  /** A group call's record, which stands in the chat from the start. */
  recordId: string | null;
};

const partyOf = ({ id: employeeId, name }: Person) => ({ employeeId, name });
const isOver = ({ dto }: VoiceCall) => CALL_TERMINAL_STATUSES.includes(dto.status);
const secondsSince = (moment: string | null, until = Date.now()) =>
  moment ? Math.floor((until - Date.parse(moment)) / 1000) : 0;
const gone = () => new Problem(409, 'CONFLICT', '通话已结束');

/** How long the assistants take for a summary. */
const SUMMARY_MS = 3000;

/** Voice calls of two people and of groups. What is said in them is made up; the sound is real. */
export class Calls {
  /** How long a phone rings before the call counts as missed. */
  ringMs = 45_000;
  /** How long somebody who vanished is waited for. */
  awayMs = 60_000;
  /** A line of the transcript comes so often. */
  lineMs = 4000;
  private readonly calls = new Map<string, VoiceCall>();
  private readonly timers = new Set<ReturnType<typeof setTimeout>>();

  constructor(private readonly site: Site) {
    const { on, enterprise } = site;
    on('POST /calls', { body: StartCallInput }, (asked) => this.start(asked, enterprise.personOf(asked.body.calleeId)));
    on('POST /calls/group', { body: StartGroupCallInput }, (asked) => this.startGroup(asked));
    on('GET /calls/active', {}, ({ me }) =>
      this.running().flatMap(({ dto, seen }) => (isIn(dto, seen, me) ? dto : [])),
    );
    on('GET /calls/groups/live', {}, ({ me }) =>
      this.running().flatMap(({ dto, talk }) => (dto.mode === 'group' && talk.seats.has(me.id) ? dto : [])),
    );
    on('GET /calls/:id', {}, (asked) => this.find(asked).dto);
    on('GET /calls/:id/transcript', {}, (asked) => {
      const { dto: call, lines: segments } = this.find(asked);
      return { call, segments };
    });
    on('POST /calls/:id/answer', { body: AnswerCallInput }, (asked) => this.answer(asked));
    on('POST /calls/:id/join', { body: AnswerCallInput }, (asked) => this.enter(asked, this.find(asked)));
    on('POST /calls/:id/token', { body: AnswerCallInput }, (asked) => {
      const call = this.find(asked);
      if (isOver(call)) throw gone();
      return { room: this.access(asked, call) };
    });
    for (const way of ['decline', 'hangup', 'leave'])
      on(`POST /calls/:id/${way}`, {}, (asked) => this.leave(this.find(asked), asked.me));
  }

  /** The calls that ring or go on. */
  running(): VoiceCall[] {
    return [...this.calls.values()].filter((call) => !isOver(call));
  }

  /** Nobody is in a call any more: it ended when somebody was last seen there. */
  wake() {
    for (const call of this.calls.values()) if (call.dto.followUpStatus === 'pending') this.sumUp(call);
    for (const call of this.running())
      if (call.dto.status === 'ringing') this.end(call, 'missed', null);
      else this.end(call, 'ended', null, Math.max(...call.seen.values()));
  }

  close() {
    for (const timer of this.timers) clearTimeout(timer);
  }

  private find({ me, params }: Pick<Asked, 'me' | 'params'>): VoiceCall {
    const call = this.calls.get(params.id!);
    if (!call?.talk.seats.has(me.id)) throw notFound('通话不存在或你无权查看');
    return call;
  }

  private access(asked: Pick<Asked, 'me' | 'origin'>, { dto }: VoiceCall) {
    return this.site.of(Rooms).access(asked, CALL_ROOM_NAME_PREFIX + dto.id, asked.me);
  }

  private start(asked: Pick<Asked, 'me' | 'origin'>, callee: Person): CallJoinDto {
    const { me } = asked;
    if (callee.status !== 'active') throw new Problem(409, 'CONFLICT', '该同事已停用');
    const isBetweenUs = ({ dto }: VoiceCall) => dto.callee && [dto.caller, dto.callee].every(isOneOf(me, callee));
    const theirs = this.running().filter(({ dto, seen }) => isIn(dto, seen, callee));
    // Whoever calls again has given up the last call, even if that was never heard here.
    const isGivenUp = ({ dto }: VoiceCall) => dto.caller.employeeId === me.id || dto.status === 'ongoing';
    for (const call of theirs) if (isBetweenUs(call) && isGivenUp(call)) this.leave(call, me);
    const isBusy = theirs.some((call) => !isOver(call) && !isBetweenUs(call));
    const call = this.keep(me, this.site.of(Talks).between(me, callee), { callee: partyOf(callee) });
    if (isBusy) {
      this.end(call, 'busy', null);
      throw new Problem(409, 'CONFLICT', '对方正在通话中', { reason: 'busy' });
    }
    this.tell(call);
    this.site.of(Notifications).push([callee.id], {
      kind: 'call',
      title: me.name,
      body: '邀请你语音通话',
      href: `/chat?c=${call.talk.id}&call=${call.dto.id}`,
      tag: `call:${call.dto.id}`,
      conversationId: call.talk.id,
    });
    this.later(this.ringMs, () => call.dto.status === 'ringing' && this.end(call, 'missed', null));
    return { call: call.dto, room: this.access(asked, call) };
  }

  private answer(asked: Asked): CallJoinDto {
    const call = this.find(asked);
    if (call.dto.status !== 'ringing' || call.dto.callee?.employeeId !== asked.me.id) throw gone();
    for (const party of [call.dto.caller, call.dto.callee]) call.seen.set(party.employeeId, Date.now());
    this.change(call, { status: 'ongoing', answeredAt: now(), transcriptStatus: 'live' });
    this.goOn(call);
    return { call: call.dto, room: this.access(asked, call) };
  }

  private startGroup(asked: Asked<StartGroupCallInput>): CallJoinDto {
    const { me, body } = asked;
    const talk = this.site.of(Talks).get(body.conversationId, me.id);
    if (talk.dissolvedAt) throw new Problem(409, 'CONFLICT', '该群聊已解散');
    const live = this.running().find((call) => call.talk === talk);
    if (live) return this.enter(asked, live);
    const call = this.keep(me, talk, {
      mode: 'group',
      status: 'ongoing',
      conversationName: talk.title,
      answeredAt: now(),
      transcriptStatus: 'live',
    });
    const joined = this.enter(asked, call);
    call.recordId = this.record(call).id;
    this.goOn(call);
    return joined;
  }

  private enter(asked: Pick<Asked, 'me' | 'origin'>, call: VoiceCall): CallJoinDto {
    if (isOver(call)) throw gone();
    const { me } = asked;
    const others = call.dto.participants.filter(({ employeeId }) => employeeId !== me.id);
    call.seen.set(me.id, Date.now());
    const joined = { ...partyOf(me), inCall: true, joinedAt: now(), followUps: 0 };
    this.change(call, { participants: [...others, joined] });
    const record = call.talk.messages.find(({ id }) => id === call.recordId);
    if (record) this.site.of(Talks).know(call.talk, me.id, record);
    return { call: call.dto, room: this.access(asked, call) };
  }

  /** Somebody no longer takes part, or never did. */
  private leave(call: VoiceCall, me: Person) {
    if (isOver(call)) return;
    if (call.dto.mode === 'direct') {
      const unanswered = call.dto.caller.employeeId === me.id ? 'cancelled' : 'declined';
      return this.end(call, call.dto.status === 'ringing' ? unanswered : 'ended', me.id);
    }
    call.seen.delete(me.id);
    const participants = call.dto.participants.map((one) =>
      one.employeeId === me.id ? { ...one, inCall: false } : one,
    );
    this.change(call, { participants });
    if (!participants.some(({ inCall }) => inCall)) this.end(call, 'ended', me.id);
  }

  private end(call: VoiceCall, status: CallStatus, endedBy: string | null, at = Date.now()) {
    const wasHeard = call.lines.length > 0;
    this.change(call, {
      status,
      endedBy,
      endedAt: new Date(at).toISOString(),
      durationSeconds: secondsSince(call.dto.answeredAt, at),
      participants: call.dto.participants.map((one) => ({ ...one, inCall: false })),
      transcriptStatus: wasHeard ? 'live' : 'none',
      followUpStatus: wasHeard ? 'pending' : 'none',
    });
    this.site.of(Rooms).empty(CALL_ROOM_NAME_PREFIX + call.dto.id);
    if (status !== 'cancelled' || !this.running().some(isCrossing(call))) this.record(call);
    if (wasHeard) this.later(SUMMARY_MS, () => this.sumUp(call));
  }

  private sumUp(call: VoiceCall) {
    const caller = this.site.enterprise.personOf(call.dto.caller.employeeId);
    const outcome = outcomeOf(caller, call.lines.length);
    const followUps = outcome ? 1 : 0;
    const participants = call.dto.participants.map((one) => ({ ...one, followUps }));
    const followUpCards = { caller: followUps, callee: followUps };
    const made = { transcriptStatus: 'ready', followUpStatus: outcome ? 'done' : 'none', summary: outcome } as const;
    this.change(call, { ...made, participants, followUpCards });
  }

  /** Tells of the call in its chat. */
  private record(call: VoiceCall) {
    const { id, mode, status, caller, callee, durationSeconds, participants } = call.dto;
    const content: CallRecordContent = {
      kind: 'call',
      callId: id,
      mode,
      status,
      callerId: caller.employeeId,
      calleeId: callee?.employeeId ?? null,
      durationSeconds,
      hasTranscript: call.lines.length > 0,
      ...(mode === 'group' && { participantCount: participants.length }),
    };
    const talks = this.site.of(Talks);
    const recorded = call.talk.messages.find((message) => message.id === call.recordId);
    if (recorded) {
      talks.patch(call.talk, recorded.id, { content });
      return recorded;
    }
    const made = talks.append(call.talk, { senderType: 'user', senderId: caller.employeeId, kind: 'call', content });
    for (const id of [...call.seen.keys(), call.dto.endedBy ?? '']) talks.know(call.talk, id, made);
    return made;
  }

  /** While people talk, their words are written down, and whoever has vanished is given up at some time. */
  private goOn(call: VoiceCall) {
    this.later(this.lineMs, () => {
      if (isOver(call)) return;
      this.lookWhoIsThere(call);
      this.writeDown(call);
      this.goOn(call);
    });
  }

  private lookWhoIsThere(call: VoiceCall) {
    const there = this.site.of(Rooms).in(CALL_ROOM_NAME_PREFIX + call.dto.id);
    for (const { info } of there) call.seen.set(info.identity, Date.now());
    for (const [id, at] of call.seen) {
      const isMember = call.talk.seats.has(id) && !call.talk.dissolvedAt;
      if (!isMember) this.site.of(Rooms).empty(CALL_ROOM_NAME_PREFIX + call.dto.id, 'removed', id);
      if (!isMember || Date.now() - at > this.awayMs) this.leave(call, this.site.enterprise.personOf(id));
    }
  }

  private writeDown(call: VoiceCall) {
    const speakers = [...call.seen.keys()];
    if (isOver(call) || !speakers.length) return;
    const seq = call.lines.length + 1;
    const speaker = this.site.enterprise.personOf(speakers[seq % speakers.length]!);
    const startMs = secondsSince(call.dto.answeredAt) * 1000;
    const text = lineOf(speaker, seq - 1);
    const line = {
      seq,
      speakerEmployeeId: speaker.id,
      speaker: speaker.name,
      text,
      startMs,
      endMs: startMs,
      multiVoice: false,
    };
    const say = (segment: CallTranscriptSegmentDto, final: boolean) =>
      this.site.send({ type: 'call.transcript', callId: call.dto.id, segment: { ...segment, final } }, listeners(call));
    say({ ...line, text: text.slice(0, text.length / 2) }, false);
    call.lines.push(line);
    this.later(this.lineMs / 2, () => say(line, true));
  }

  private keep({ id, name }: Person, talk: Talk, more: Partial<CallDto>): VoiceCall {
    const dto: CallDto = {
      id: randomUUID(),
      mode: 'direct',
      conversationId: talk.id,
      conversationName: null,
      caller: { employeeId: id, name },
      callee: null,
      status: 'ringing',
      createdAt: now(),
      answeredAt: null,
      endedAt: null,
      durationSeconds: 0,
      endedBy: null,
      transcriptStatus: 'none',
      summary: null,
      followUpStatus: 'none',
      followUpCards: { caller: 0, callee: 0 },
      participants: [],
      ...more,
    };
    const call = { dto, talk, lines: [], seen: new Map(), recordId: null };
    this.calls.set(dto.id, call);
    return call;
  }

  private change(call: VoiceCall, change: Partial<CallDto>) {
    call.dto = { ...call.dto, ...change };
    this.tell(call);
  }

  private tell(call: VoiceCall) {
    this.site.send({ type: 'call.updated', call: call.dto }, listeners(call));
  }

  private later(ms: number, run: () => unknown) {
    const timer = setTimeout(() => {
      this.timers.delete(timer);
      run();
    }, ms);
    this.timers.add(timer);
  }
}

const listeners = ({ talk }: VoiceCall) => [...talk.seats.keys()];

const isOneOf =
  (...people: Person[]) =>
  ({ employeeId }: { employeeId: string }) =>
    people.some(({ id }) => id === employeeId);

/** Whether another call is the answer to one: both people called each other, and only one of the calls is needed. */
const isCrossing =
  ({ dto: { caller, callee } }: VoiceCall) =>
  ({ dto }: VoiceCall) =>
    dto.caller.employeeId === callee?.employeeId && dto.callee?.employeeId === caller.employeeId;

const isIn = ({ mode, caller, callee }: CallDto, seen: VoiceCall['seen'], { id }: Person) =>
  mode === 'group' ? seen.has(id) : [caller.employeeId, callee?.employeeId].includes(id);
