import type { MeetingDto } from '@/contracts/meetings';
import { isMeetingCallActive } from '@/core/busy/meeting-call';
import {
  IDLE_RECORDING,
  isRecordingActive,
  type RecorderState,
  rememberRecorded,
  useRecorderStore,
} from '@/core/busy/meeting-recording';
import { isPhoneCallActive } from '@/core/busy/phone-call';
import { onConsentWithdrawn } from '@/core/consents/consents';
import { TARGET_SAMPLE_RATE, toMono16k } from '@/core/microphone/pcm';
import { queryClient } from '@/core/query/query-client';
import { tellLoss } from '@/core/session/confirm-leaving';
import { onSignedOut } from '@/core/session/session';
import { disconnectSocket } from '@/core/socket/socket';
import { urlPart } from '@/core/url-part';
import { pause } from '@/core/write/insist';
import { refreshMeeting } from '@/features/work/meetings/meetings.data';
import { formatClock } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { getAppActivity } from '@/platform/app-state';
import type { Microphone } from '@/platform/captured-sound';
import { keepAwake } from '@/platform/keep-awake';
import { askMicrophonePermission, openMicrophone } from '@/platform/microphone';
import { startRecordingService, stopRecordingService } from '@/platform/recording-service';
import { toast } from '@/ui';
import { forgetLeft, rememberRecording } from './left-recording.data';
import { MeetingRecording, type RecordingEnd, RecordingStartError } from './meeting-recording';
import { followOnSite, isTakenCareOf, PATIENCE_MS, seeToEnd } from './recording-end.data';
import { openRecordingLine, type RecordingLine } from './recording-line';
import { endMessage, startErrorMessage } from './recording-texts';

const TICK_MS = 1000;

/** The one meeting that this phone records: begins it, shows it in the store, and sees to its end. */
export class MeetingRecorder {
  private current: MeetingRecording | null = null;
  private microphone: Microphone | null = null;
  private ticking: ReturnType<typeof setInterval> | undefined;
  private letSleep: (() => void) | null = null;
  private stopFollowing = () => {};
  /** The last recording that ended here. Its sound may still wait for a line. */
  private ended: { meetingId: string; recording: MeetingRecording; known: Promise<unknown> } | null = null;

  constructor(private readonly openLine: () => RecordingLine) {}

  /**
   * Records a meeting, in place of one that is recorded already; that one can be taken up again. An automatic start
   * leaves it alone. Resolves when the recording runs, or people have been told why not.
   */
  async start(meeting: MeetingDto, { auto = false } = {}): Promise<void> {
    const { id: meetingId, title, recordedSeconds: seconds } = meeting;
    if (isRecordedHere(meetingId) || (auto && isRecordingActive())) return;
    if (isMeetingCallActive()) return toast(t('会议通话进行中，无法开始录音'), 'error');
    if (isPhoneCallActive()) return toast(t('通话中，无法开始录音'), 'error');
    const previous = this.current;
    const recording = this.newRecording(meetingId, seconds);
    this.current = recording;
    useRecorderStore.setState({ phase: 'starting', meetingId, title, seconds, cut: null });
    this.closeMicrophone();
    previous?.abandon();
    try {
      await this.begin(recording);
    } catch (error) {
      if (this.current !== recording) return;
      this.abandon();
      this.release();
      // Whoever holds it by now, it is not this phone.
      const isRefused = error instanceof RecordingStartError && error.reason === 'refused';
      if (isRefused) forgetLeft(meetingId);
      // Nobody asked for it here when another device was faster.
      if (!(auto && isRefused && (await isTakenCareOf(meetingId)))) toast(startErrorMessage(error), 'error');
    }
    void refreshMeeting(queryClient, meetingId);
  }

  pause(): void {
    this.current?.pause();
  }

  /** Resolves when the site knows, or can't be told for now. */
  async stop(): Promise<void> {
    const { meetingId } = useRecorderStore.getState();
    this.current?.stop();
    if (meetingId) await this.settled(meetingId);
  }

  cancel(): void {
    this.current?.cancel();
  }

  /** Resolves when the site has all that was recorded here of a meeting, or can't get it for now. */
  async settled(meetingId: string): Promise<void> {
    const { ended } = this;
    if (ended?.meetingId !== meetingId) return;
    await (ended.recording.unsentSeconds > 0 ? Promise.race([ended.known, pause(PATIENCE_MS)]) : ended.known);
  }

  /** How much of a meeting was recorded here and waits for a line. */
  unsentSeconds(meetingId: string): number {
    const recording = isRecordedHere(meetingId) ? this.current : this.endedOf(meetingId);
    return Math.floor(recording?.unsentSeconds ?? 0);
  }

  /** What the end of the sign-in would take of a recording that waits for a line. */
  get loss(): string | null {
    const waiting = [this.current, this.ended?.recording].map((recording) => recording?.unsentSeconds ?? 0);
    const seconds = Math.floor(Math.max(...waiting));
    return seconds > 0 ? t('最后 {time} 的录音尚未上传，会随之丢失。', { time: formatClock(seconds) }) : null;
  }

  /** Gives up what was recorded here of a meeting and has not reached the site. */
  forget(meetingId: string): void {
    this.endedOf(meetingId)?.forget();
  }

  /** The sign-in or the consent ends, and with it the right to send anything later. */
  leave(): void {
    const { title } = useRecorderStore.getState();
    const wasActive = this.current?.active;
    this.abandon();
    const { ended } = this;
    if (ended && useRecorderStore.getState().left?.isUnsent)
      tellEnd({ kind: 'external', unsentSeconds: ended.recording.unsentSeconds });
    else if (wasActive) toast(t('「{title}」的录音已暂停', { title }));
    ended?.recording.forget();
    useRecorderStore.setState({ left: null, cut: null });
  }

  /** Leaves the recording to be taken up again. */
  abandon(): void {
    this.current?.abandon();
  }

  private endedOf(meetingId: string): MeetingRecording | null {
    return this.ended?.meetingId === meetingId ? this.ended.recording : null;
  }

  private newRecording(meetingId: string, baseSeconds: number): MeetingRecording {
    const recording: MeetingRecording = new MeetingRecording({
      meetingId,
      baseSeconds,
      line: this.openLine(),
      isOwn: useRecorderStore.getState().left?.meetingId === meetingId,
      onPhase: (phase) => {
        if (this.current !== recording || phase === 'ended') return;
        if (phase === 'recording') {
          forgetLeft(meetingId);
          rememberRecorded(meetingId);
        }
        useRecorderStore.setState({ phase });
      },
      onEnded: (end, told) => {
        const status = STATUS_AFTER[end.kind];
        const isUnsent = end.unsentSeconds !== undefined;
        if (status) useRecorderStore.setState({ left: { meetingId, status, seconds: recording.seconds, isUnsent } });
        this.ended = { meetingId, recording, known: seeToEnd(meetingId, recording, status, told) };
        if (this.current !== recording) return;
        const { title } = useRecorderStore.getState();
        this.release(end.kind === 'interrupted' || end.kind === 'lost' ? { meetingId, title } : null);
        tellEnd(end);
      },
    });
    return recording;
  }

  /** Every wait may have seen another meeting take over, or the end of this one. */
  private async begin(recording: MeetingRecording) {
    const { granted } = await askMicrophonePermission();
    if (!granted) throw new RecordingStartError('microphone');
    if (this.current !== recording) return;
    // At once: only an app that is in front may ask for it, and the phone may be put down before the site has answered.
    startRecordingService(t('录音中…'), useRecorderStore.getState().title).catch((error) =>
      console.warn('recording service:', error),
    );
    const { meetingId } = useRecorderStore.getState();
    if (meetingId) await this.settled(meetingId);
    // What comes now must not overtake what was recorded before.
    if (meetingId && this.endedOf(meetingId)?.unsentSeconds) throw new RecordingStartError('offline');
    if (this.current !== recording) return;
    await recording.begin();
    if (this.current !== recording) return recording.pause();
    const microphone = openMicrophone(TARGET_SAMPLE_RATE, ({ data, sampleRate, channels }) =>
      recording.feed(toMono16k(data, sampleRate, channels)),
    );
    this.microphone = microphone;
    await microphone.start().catch(() => {
      throw new RecordingStartError('microphone');
    });
    if (this.current !== recording) return microphone.close();
    this.keepGoing(recording);
  }

  /** The phone lies on the table, and the meeting may be ended elsewhere. */
  private keepGoing(recording: MeetingRecording) {
    const { meetingId } = useRecorderStore.getState();
    if (!meetingId) return;
    this.letSleep ??= keepAwake('vl-meeting-recording');
    clearInterval(this.ticking);
    this.ticking = setInterval(() => {
      recording.tick();
      if (this.current === recording) useRecorderStore.setState({ seconds: recording.seconds });
    }, TICK_MS);
    this.stopFollowing();
    this.stopFollowing = followOnSite(meetingId, {
      onOver: () => recording.endExternally(),
      onRecorded: (seconds) => recording.noteRecorded(seconds),
    });
  }

  private closeMicrophone() {
    this.microphone?.close();
    this.microphone = null;
  }

  private release(cut: RecorderState['cut'] = null) {
    this.current = null;
    this.closeMicrophone();
    clearInterval(this.ticking);
    this.stopFollowing();
    this.stopFollowing = () => {};
    this.letSleep?.();
    this.letSleep = null;
    (cut ? sayPaused(cut) : stopRecordingService()).catch(() => {});
    useRecorderStore.setState({ ...IDLE_RECORDING, cut });
    if (getAppActivity() === 'background') disconnectSocket();
  }
}

/** Its host may be on the phone, and the meeting goes on. */
const sayPaused = ({ meetingId, title }: NonNullable<RecorderState['cut']>) =>
  startRecordingService(t('录音已暂停'), title, {
    url: `velmora://meetings/${urlPart(meetingId)}`,
    isIdle: true,
  });

function tellEnd(end: RecordingEnd) {
  const message = endMessage(end);
  if (message) toast(...message);
}

const STATUS_AFTER = {
  paused: 'paused',
  interrupted: 'paused',
  lost: 'paused',
  stopped: 'stopped',
  cancelled: 'idle',
  refused: null,
  external: null,
} as const;

/** What the user does about recordings. How that stands is in `useRecorderStore`. */
export const meetingRecorder = new MeetingRecorder(openRecordingLine);

/** Whether this phone records that meeting. */
export const isRecordedHere = (meetingId: string): boolean => useRecorderStore.getState().meetingId === meetingId;

export function installMeetingRecorder(): void {
  onSignedOut(() => {
    useRecorderStore.setState({ recorded: null });
    meetingRecorder.leave();
  });
  onConsentWithdrawn(() => meetingRecorder.leave());
  tellLoss(() => meetingRecorder.loss);
  useRecorderStore.subscribe((now, before) => {
    const isServed = isRecordingActive() || isMeetingCallActive() || isPhoneCallActive();
    if (before.cut && !now.cut && !isServed) stopRecordingService().catch(() => {});
  });
  rememberRecording();
}
