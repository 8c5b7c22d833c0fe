import { randomUUID } from 'node:crypto';
import { setTimeout as wait } from 'node:timers/promises';
import {
  ConfirmMeetingTasksInput,
  type MeetingTaskDraft,
  type MeetingTaskRow,
  type MinutesContent,
  type MinutesDto,
  SaveMeetingTaskDraftsInput,
  SaveMinutesInput,
  type TranscriptSegmentDto,
} from '@/contracts/meeting-records';
import { rooms } from '@/contracts/realtime';
import { Talks } from '../chats/talks';
import { sampleId } from '../company';
import type { Person } from '../enterprise';
import { alreadyOver, Problem } from '../http';
import { momentOf, now, workday } from '../moments';
import type { Site } from '../site';
import { Tasks } from '../tasks/tasks';
import { type Meeting, Meetings } from './meetings';
import { MEETINGS } from './samples';
import { minutesOf, taskDraftsOf } from './writer';

/** How long somebody speaks at a time, at most. */
const LINE_MS = 8_000;

type Record = { said: TranscriptSegmentDto[]; minutes: MinutesDto; taskIds: string[] };

const instantOf = (day: string, time: string): string => (day.length === 10 ? momentOf(`${day}T${time}`) : day);

/** What is left of a meeting: what was said, the minutes, and the tasks made of them. */
export class Minutes {
  /** How long each step takes from a recording to the minutes, and the assistant to write. */
  paceMs = 1_200;
  private readonly records = new Map<string, Record>();
  private readonly meetings: Meetings;
  private isClosed = false;

  constructor(private readonly site: Site) {
    const { on } = site;
    const meetings = site.of(Meetings);
    this.meetings = meetings;
    meetings.onEnded.push((ended) => {
      if (ended.recordingStatus !== 'paused') void this.finish(ended);
    });

    on('GET /meetings/:id/transcript', {}, ({ me, params }) => this.of(meetings.get(me, params.id!)).said);
    on('POST /meetings/:id/transcript/fetch-provider', {}, async ({ me, params }) => {
      const held = meetings.hostedBy(me, params.id!);
      await wait(this.paceMs);
      for (const text of ['报价下周一前给到。', '我来整理一份对比表，周三发给大家。'])
        this.add(held, me, text, 'provider');
      void this.write(held);
      return { status: 'fetched' };
    });
    on('POST /meetings/:id/recording/finish', {}, ({ me, params }) => {
      void this.finish(meetings.hostedBy(me, params.id!));
    });
    on('POST /meetings/:id/recording/discard', {}, ({ me, params }) => {
      this.discard(meetings.hostedBy(me, params.id!));
    });

    on('GET /meetings/:id/minutes', {}, ({ me, params }) => this.of(meetings.get(me, params.id!)).minutes);
    on('POST /meetings/:id/minutes', { body: SaveMinutesInput }, ({ me, params, body }) =>
      this.change(this.unpublished(me, params.id!), { content: body.content }),
    );
    on('POST /meetings/:id/minutes/draft', {}, async ({ me, params }) => {
      const held = this.unpublished(me, params.id!);
      await wait(this.paceMs);
      const content = minutesOf(this.of(held).said);
      this.change(held, { content });
      return content;
    });
    on('POST /meetings/:id/minutes/publish', {}, ({ me, params }) => {
      const held = this.unpublished(me, params.id!);
      this.publish(held);
      meetings.report(held, 'meeting_minutes_published');
    });
    on('POST /meetings/:id/minutes/task-drafts', {}, async ({ me, params }) => {
      const held = this.published(me, params.id!);
      await wait(this.paceMs);
      const taskDrafts = taskDraftsOf(this.of(held).minutes.publishedContent!, site.enterprise.people);
      this.change(held, { taskDrafts });
      return taskDrafts;
    });
    on('PUT /meetings/:id/minutes/task-drafts', { body: SaveMeetingTaskDraftsInput }, ({ me, params, body }) =>
      this.change(this.published(me, params.id!), { taskDrafts: body.drafts }),
    );
    on('POST /meetings/:id/minutes/tasks/confirm', { body: ConfirmMeetingTasksInput }, ({ me, params, body }) => {
      const held = this.published(me, params.id!);
      const made = this.makeTasks(me, held, body.drafts);
      for (const { id: objectId, title, assigneeId } of made.filter((task) => task.assigneeId !== me.id)) {
        const told = { title, hostName: me.name, meetingTitle: held.title };
        const receipt = { templateKey: 'meeting_task_assigned', params: told, objectType: 'task', objectId } as const;
        site.of(Talks).report(assigneeId, receipt);
      }
      return { created: made.length };
    });
    on('GET /meetings/:id/tasks', {}, ({ me, params }): MeetingTaskRow[] => {
      const { taskIds } = this.of(meetings.get(me, params.id!));
      return taskIds.flatMap((id) => site.of(Tasks).find(id, me) ?? []);
    });
    this.takeSamples();
  }

  private takeSamples() {
    const { enterprise } = this.site;
    for (const { title, people, said = [], minutes } of MEETINGS) {
      const host = enterprise.named(people.split(' ')[0]!);
      const held = this.meetings.get(host, sampleId('meeting', title));
      for (const line of said) {
        const [, key = '', text = ''] = /^(\w+): (.*)$/.exec(line) ?? [];
        this.add(held, enterprise.named(key), text, 'live');
      }
      if (!minutes) continue;
      Object.assign(held, { transcriptStatus: 'ready', minutesGenStatus: 'done', minutesStatus: 'draft' });
      this.change(held, { content: minutesOf(this.of(held).said) });
      if (minutes === 'draft') continue;
      this.publish(held);
      if (minutes === 'tasks')
        this.makeTasks(host, held, taskDraftsOf(this.of(held).minutes.content, enterprise.people));
    }
  }

  private of({ id: meetingId }: Meeting): Record {
    const known = this.records.get(meetingId);
    if (known) return known;
    const minutes: MinutesDto = {
      meetingId,
      content: minutesOf([]),
      transcript: null,
      publishedAt: null,
      publishedContent: null,
      taskDrafts: null,
      tasksGeneratedAt: null,
    };
    const record: Record = { said: [], minutes, taskIds: [] };
    this.records.set(meetingId, record);
    return record;
  }

  private change(held: Meeting, change: Partial<MinutesDto>) {
    Object.assign(this.of(held).minutes, change);
    this.meetings.note(held, {});
  }

  private unpublished(host: Person, id: string): Meeting {
    const held = this.meetings.hostedBy(host, id);
    if (this.of(held).minutes.publishedAt) throw alreadyOver('纪要已经发布，不能再修改');
    return held;
  }

  private published(host: Person, id: string): Meeting {
    const held = this.meetings.hostedBy(host, id);
    const { publishedAt, tasksGeneratedAt } = this.of(held).minutes;
    if (!publishedAt) throw new Problem(409, 'CONFLICT', '请先发布会议纪要');
    if (tasksGeneratedAt) throw alreadyOver('会后任务已经生成');
    return held;
  }

  private publish(held: Meeting) {
    const { content } = this.of(held).minutes;
    if (Object.values(content).every((text) => text.trim() === ''))
      throw new Problem(400, 'VALIDATION_FAILED', '纪要还没有内容');
    this.meetings.note(held, { minutesStatus: 'published' });
    this.change(held, { publishedAt: now(), publishedContent: { ...content } });
  }

  private makeTasks(host: Person, held: Meeting, drafts: MeetingTaskDraft[]) {
    const { enterprise } = this.site;
    const made = drafts.map(({ key: _, sourceQuote: __, assigneeEmployeeId, ...draft }) =>
      this.site.of(Tasks).create(host, enterprise.personOf(assigneeEmployeeId ?? ''), {
        ...draft,
        plannedStartAt: draft.plannedStartAt ? instantOf(draft.plannedStartAt, '09:00') : now(),
        plannedEndAt: instantOf(draft.plannedEndAt ?? workday(3), '18:00'),
      }),
    );
    this.of(held).taskIds = made.map(({ id }) => id);
    this.change(held, { taskDrafts: drafts, tasksGeneratedAt: now() });
    return made;
  }

  /** With a time of the meeting the words end there; otherwise they follow the last ones. */
  private add(
    held: Meeting,
    { id, name }: Person,
    text: string,
    source: TranscriptSegmentDto['source'],
    endsAt?: number,
  ) {
    const record = this.of(held);
    const seq = record.said.length + 1;
    const before = record.said.at(-1)?.endMs ?? 0;
    const endMs = endsAt ?? before + LINE_MS;
    const startMs = Math.min(Math.max(before, endMs - LINE_MS), endMs);
    const line = { seq, speaker: name, speakerEmployeeId: id, text, startMs, endMs };
    record.said.push({ id: randomUUID(), ...line, source, multiVoice: false, createdAt: now() });
    record.minutes.transcript = record.said.map(({ speaker, text: words }) => `${speaker}：${words}`).join('\n');
    return line;
  }

  /** Somebody says something in a meeting that another device of the host records. */
  hear(meetingId: string, who: string, text: string) {
    const speaker = this.site.enterprise.named(who);
    const held = this.meetings.get(speaker, meetingId);
    const seconds = Math.ceil(this.say(held, speaker, text).endMs / 1000);
    if (held.recordingStatus !== 'recording')
      this.noteRecording(held, { recordingStatus: 'recording', recordedSeconds: seconds, transcriptStatus: 'live' });
  }

  linesOf(held: Meeting): number {
    return this.of(held).said.length;
  }

  /** Whoever follows the meeting reads along. With `afterMs`, the first half comes so much earlier. */
  say(
    held: Meeting,
    speaker: Person,
    text: string,
    { afterMs = 0, endsAt }: { afterMs?: number; endsAt?: number } = {},
  ) {
    const { id: meetingId } = held;
    const line = this.add(held, speaker, text, 'live', endsAt);
    const tell = (segment: typeof line, final: boolean) =>
      this.site.realtime.sendToRoom(
        { type: 'meeting.transcript', meetingId, segment: { ...segment, final } },
        rooms.meeting(meetingId),
      );
    if (!afterMs) tell(line, true);
    else {
      tell({ ...line, text: text.slice(0, text.length / 2) }, false);
      setTimeout(() => tell(line, true), afterMs);
    }
    return line;
  }

  /** Changes what is known of a recording, which whoever follows the meeting sees at once. */
  noteRecording(held: Meeting, change: Partial<Meeting>) {
    this.meetings.note(held, change);
    this.tellRecording(held);
  }

  tellRecording(held: Meeting) {
    const { id: meetingId, recordingStatus: status, recordedSeconds: seconds } = held;
    if (status === 'idle') return;
    this.site.realtime.sendToRoom(
      { type: 'meeting.recording', meetingId, status, seconds: Math.floor(seconds) },
      rooms.meeting(meetingId),
    );
  }

  /** Deletes a recording and what was understood of it. */
  discard(held: Meeting) {
    this.of(held).said = [];
    this.meetings.note(held, { recordingStatus: 'idle', recordedSeconds: 0, transcriptStatus: 'none' });
  }

  /** Ends a recording, or what was said in the site's own room, which becomes a transcript and then minutes. */
  async finish(held: Meeting) {
    const { recordingStatus } = held;
    const wasRecorded = recordingStatus === 'recording' || recordingStatus === 'paused';
    const wasHeard = held.provider === 'velmora' && this.linesOf(held) > 0;
    if (wasRecorded) this.noteRecording(held, { recordingStatus: 'stopped', transcriptStatus: 'queued' });
    else if (wasHeard) this.meetings.note(held, { transcriptStatus: 'queued' });
    else return;
    if (await this.pause()) this.meetings.note(held, { transcriptStatus: 'processing' });
    if (await this.pause()) await this.write(held);
  }

  private async write(held: Meeting) {
    this.meetings.note(held, { transcriptStatus: 'ready', minutesGenStatus: 'pending' });
    if (await this.pause()) this.meetings.note(held, { minutesGenStatus: 'generating' });
    if (!(await this.pause())) return;
    const content: MinutesContent = minutesOf(this.of(held).said);
    this.meetings.note(held, { minutesGenStatus: 'done', minutesStatus: 'draft' });
    if (this.of(held).minutes.publishedAt) return;
    this.change(held, { content });
    this.meetings.report(held, 'meeting_minutes_ready', {}, [held.hostId]);
  }

  /** False once the site is closed. */
  private async pause(): Promise<boolean> {
    if (!this.isClosed) await wait(this.paceMs);
    return !this.isClosed;
  }

  /** What was being made of a recording is made after all. */
  wake() {
    const isUnderWay = ({ transcriptStatus, minutesGenStatus }: Meeting) =>
      ['queued', 'processing'].includes(transcriptStatus) || ['pending', 'generating'].includes(minutesGenStatus);
    for (const held of this.meetings.meetings.filter(isUnderWay)) void this.write(held);
  }

  close() {
    this.isClosed = true;
  }
}
