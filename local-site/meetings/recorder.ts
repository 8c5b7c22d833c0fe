import { MREC_EVENT } from '@/contracts/realtime';
import { lineOf } from '../calls/samples';
import type { Site } from '../site';
import { type Meeting, Meetings } from './meetings';
import { Minutes } from './minutes';

const BYTES_PER_SECOND = 32_000;

type Socket = Parameters<Parameters<Site['realtime']['onSocket']>[0]>[0];
type Answer = { ok: boolean; message?: string };
type Recording = { held: Meeting; socket: Socket | null; sound: Buffer[]; lastLineAt: number };

/** Takes in the sound of meetings on site. What it writes down is made up. */
export class Recorder {
  /** After so much sound somebody has said something. */
  lineSeconds = 4;
  /** How long a recording goes on without its line. */
  awayMs = 10_000;
  /** Why no recording can begin or go on. */
  refusal: string | null = null;
  private readonly recordings = new Map<string, Recording>();

  constructor(private readonly site: Site) {
    site.realtime.onSocket((socket, employeeId) => {
      let recording: Recording | undefined;
      socket.on(MREC_EVENT.start, ({ meetingId }: { meetingId: string }, acknowledge: (to: Answer) => void) => {
        const message = this.refusal ?? this.refusalOf(meetingId, employeeId, socket);
        if (!message) recording = this.begin(meetingId, employeeId, socket);
        acknowledge(message ? { ok: false, message } : { ok: true });
      });
      const on = (event: string, handle: (of: Recording, frame: Buffer) => void) =>
        socket.on(event, (frame: Buffer) => {
          const of = recording;
          if (of && of.socket === socket && of.held.recordingStatus === 'recording') handle(of, frame);
        });
      on(MREC_EVENT.chunk, (of, frame) => this.take(of, frame));
      on(MREC_EVENT.pause, ({ held }) => site.of(Minutes).noteRecording(held, { recordingStatus: 'paused' }));
      on(MREC_EVENT.stop, ({ held }) => void site.of(Minutes).finish(held));
      on(MREC_EVENT.cancel, ({ held }) => site.of(Minutes).discard(held));
      socket.on('disconnect', () => {
        const of = recording;
        if (!of || of.socket !== socket) return;
        of.socket = null;
        setTimeout(() => this.rest(of), this.awayMs);
      });
    });
  }

  /** All that has come in of a meeting. */
  soundOf(meetingId: string): Buffer {
    return Buffer.concat(this.recordings.get(meetingId)?.sound ?? []);
  }

  /** Ends the connection that a recording comes in by. */
  hangUp(meetingId: string) {
    this.recordings.get(meetingId)?.socket?.disconnect(true);
  }

  /** Whose line stays away has left the recording, which any device of the host may then take up again. */
  private rest(recording: Recording) {
    const { held, socket } = recording;
    const isCurrent = this.recordings.get(held.id) === recording;
    if (isCurrent && !socket && held.recordingStatus === 'recording')
      this.site.of(Minutes).noteRecording(held, { recordingStatus: 'paused' });
  }

  private refusalOf(meetingId: string, employeeId: string, socket: Socket): string | null {
    const held = this.site
      .of(Meetings)
      .of(this.site.enterprise.personOf(employeeId))
      .find(({ id }) => id === meetingId);
    if (!held) return '会议不存在';
    if (held.hostId !== employeeId) return '只有主持人可以录音';
    if (held.mode === 'online') return '线上会议的转写从服务商获取，无需现场录音';
    if (held.recordingStatus === 'stopped') return '本场会议的录音已结束';
    if (held.status !== 'in_progress') return '请先开始会议再录音';
    const holder = this.recordings.get(meetingId)?.socket;
    if (!holder || held.recordingStatus !== 'recording') return null;
    return holder === socket ? '当前连接已在录音中' : '录音已在其他设备进行中';
  }

  private begin(meetingId: string, employeeId: string, socket: Socket): Recording {
    const host = this.site.enterprise.personOf(employeeId);
    const held = this.site.of(Meetings).get(host, meetingId);
    const before = this.recordings.get(meetingId);
    const recording = { held, socket, sound: before?.sound ?? [], lastLineAt: held.recordedSeconds };
    this.recordings.set(meetingId, recording);
    this.site.of(Minutes).noteRecording(held, { recordingStatus: 'recording', transcriptStatus: 'live' });
    return recording;
  }

  private take(recording: Recording, frame: Buffer) {
    if (!Buffer.isBuffer(frame) || frame.length > BYTES_PER_SECOND) return;
    const { held, sound } = recording;
    sound.push(frame);
    held.recordedSeconds += frame.length / BYTES_PER_SECOND;
    if (held.recordedSeconds - recording.lastLineAt < this.lineSeconds) return;
    recording.lastLineAt = held.recordedSeconds;
    const minutes = this.site.of(Minutes);
    minutes.tellRecording(held);
    const seq = minutes.linesOf(held);
    const people = [held.hostId, ...held.participants.map(({ employeeId }) => employeeId)];
    const speaker = this.site.enterprise.personOf(people[seq % people.length]!);
    minutes.say(held, speaker, lineOf(speaker, seq), { afterMs: 500, endsAt: held.recordedSeconds * 1000 });
  }
}
