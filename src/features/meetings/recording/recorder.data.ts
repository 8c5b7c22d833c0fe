import type { MeetingDto } from '@/contracts/meetings';
import { isMeetingCallActive } from '@/core/busy/meeting-call';
import { IDLE_RECORDING, isRecordingActive, useRecorderStore } from '@/core/busy/meeting-recording';
import { isPhoneCallActive } from '@/core/busy/phone-call';
import { errorMessage } from '@/core/http/client';
import { insist, pause } from '@/core/http/insist';
import { writeAndTell } from '@/core/http/write';
import { queryClient } from '@/core/query/query-client';
import { onSignedOut } from '@/core/session/session';
import { holdMeeting } from '@/core/socket/rooms';
import { disconnectSocket, onServerEvent, onSocketConnect } from '@/core/socket/socket';
import { TARGET_SAMPLE_RATE, toMono16k } from '@/features/composer/voice/pcm';
import { meetingKeys } from '@/features/work/cache-keys';
import { meetingApi } from '@/features/work/meetings/meeting-api';
import { invalidateMeeting, meetingQuery } from '@/features/work/meetings/meetings.data';
import { t, tText } from '@/i18n/locale';
import { getAppActivity } from '@/platform/app-state';
import type { Microphone } from '@/platform/captured-sound';
import { keepAwake } from '@/platform/keep-awake';
import { askMicrophonePermission, openMicrophone } from '@/platform/microphone';
import { startRecordingService, stopRecordingService } from '@/platform/recording-service';
import { type ToastTone, toast } from '@/ui';
import { MeetingRecording, type RecordingEnd, RecordingStartError } from './meeting-recording';
import { openRecordingLine, type RecordingLine } from './recording-line';

const TICK_MS = 1000;
const LOOK_MS = 500;
/** How long the app goes on telling the site how a recording has ended, and how long one waits for that. */
const TELLING_MS = 120_000;
const ANSWER_MS = 5000;

type RecordingStatus = MeetingDto['recordingStatus'];

const readMeeting = (id: string): Promise<MeetingDto> => queryClient.fetchQuery({ ...meetingQuery(id), staleTime: 0 });

/** The one meeting that this phone records: begins it, shows it in the store, and sees to its end. */
export class MeetingRecorder {
  private current: MeetingRecording | null = null;
  private microphone: Microphone | null = null;
  private ticking: ReturnType<typeof setInterval> | undefined;
  private letSleep: (() => void) | null = null;
  private stopFollowing = () => {};

  constructor(private readonly openLine: () => RecordingLine) {}

  /**
   * Records a meeting, in place of one that is recorded already; that one can be taken up again. An automatic start
   * leaves it alone. Resolves when the recording runs, or people have been told why not.
   */
  async start(meeting: MeetingDto, { auto = false } = {}): Promise<void> {
    const { id: meetingId, title, recordedSeconds: seconds } = meeting;
    const { meetingId: recorded, autoStarted } = useRecorderStore.getState();
    if (recorded === meetingId || (auto && isRecordingActive())) return;
    if (isMeetingCallActive()) return toast(t('会议通话进行中，无法开始录音'), 'error');
    if (isPhoneCallActive()) return toast(t('通话中，无法开始录音'), 'error');
    const previous = this.current;
    const recording = this.newRecording(meetingId, seconds);
    this.current = recording;
    useRecorderStore.setState({
      ...{ phase: 'starting', meetingId, title, seconds },
      ...(auto && { autoStarted: [...autoStarted, meetingId] }),
    });
    this.closeMicrophone();
    previous?.pause();
    previous?.endExternally();
    try {
      await this.begin(recording);
    } catch (error) {
      if (this.current !== recording) return;
      this.abandon();
      this.release();
      toast(startErrorMessage(error), 'error');
    }
    void invalidateMeeting(queryClient, meetingId);
  }

  pause(): void {
    this.current?.pause();
  }

  /** Resolves when the site knows. */
  async stop(): Promise<void> {
    await this.current?.stop();
  }

  cancel(): void {
    this.current?.cancel();
  }

  /** Leaves the recording to be taken up again, also one that is only beginning. */
  abandon(): void {
    const { current } = this;
    current?.pause();
    current?.endExternally();
  }

  private newRecording(meetingId: string, baseSeconds: number): MeetingRecording {
    const seeTo = async (status: RecordingStatus, arrivesIn: number, tell: (id: string) => Promise<unknown>) => {
      const hasArrived = await becomes(meetingId, status, arrivesIn);
      const told = hasArrived ? Promise.resolve() : writeAndTell(insist(() => tell(meetingId), TELLING_MS));
      void told.then(() => invalidateMeeting(queryClient, meetingId));
      await Promise.race([told, pause(ANSWER_MS)]);
    };
    const recording: MeetingRecording = new MeetingRecording({
      meetingId,
      baseSeconds,
      line: this.openLine(),
      finish: (arrivesIn) => seeTo('stopped', arrivesIn, meetingApi.finishRecording),
      discard: (arrivesIn) => seeTo('idle', arrivesIn, meetingApi.discardRecording),
      onPhase: (phase) => {
        if (this.current === recording && phase !== 'ended') useRecorderStore.setState({ phase });
      },
      onEnded: (end) => {
        showEnd(meetingId, end, recording.seconds);
        if (this.current === recording) {
          this.release();
          const message = endMessage(end);
          if (message) toast(...message);
        }
        void invalidateMeeting(queryClient, meetingId);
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
    this.stopFollowing = follow(meetingId, () => recording.endExternally());
  }

  private closeMicrophone() {
    this.microphone?.close();
    this.microphone = null;
  }

  private release() {
    this.current = null;
    this.closeMicrophone();
    clearInterval(this.ticking);
    this.stopFollowing();
    this.stopFollowing = () => {};
    this.letSleep?.();
    this.letSleep = null;
    stopRecordingService().catch(() => {});
    useRecorderStore.setState(IDLE_RECORDING);
    if (getAppActivity() === 'background') disconnectSocket();
  }
}

const STATUS_AFTER: Partial<Record<RecordingEnd['kind'], RecordingStatus>> = {
  paused: 'paused',
  interrupted: 'paused',
  stopped: 'stopped',
  cancelled: 'idle',
};

/** Until the site says so itself, or its recording would seem to go on without this phone. */
function showEnd(meetingId: string, { kind }: RecordingEnd, recordedSeconds: number) {
  const recordingStatus = STATUS_AFTER[kind];
  if (!recordingStatus) return;
  queryClient.setQueryData<MeetingDto>(
    meetingKeys.meeting(meetingId),
    (meeting) => meeting && { ...meeting, recordingStatus, recordedSeconds },
  );
}

/** Whether the site comes to say so of a recording in the given time. */
async function becomes(meetingId: string, status: RecordingStatus, ms: number): Promise<boolean> {
  const giveUpAt = Date.now() + ms;
  while (Date.now() < giveUpAt) {
    const meeting = await readMeeting(meetingId).catch(() => null);
    if (!meeting || meeting.recordingStatus === status) return meeting !== null;
    await pause(LOOK_MS);
  }
  return false;
}

/** Hears when a meeting's recording is over without this phone's doing, until the returned function is called. */
function follow(meetingId: string, onOver: () => void): () => void {
  let isFollowing = true;
  const leaveRoom = holdMeeting(meetingId);
  const stopEvents = onServerEvent((event) => {
    if (event.type === 'meeting.recording' && event.meetingId === meetingId && event.status === 'stopped') onOver();
  });
  // What happened while the line was down has told nobody.
  const look = async () => {
    const { status, recordingStatus } = await readMeeting(meetingId);
    if (isFollowing && (status !== 'in_progress' || recordingStatus === 'stopped')) onOver();
  };
  const stopConnects = onSocketConnect(() => void look().catch(() => {}));
  return () => {
    isFollowing = false;
    for (const stop of [leaveRoom, stopEvents, stopConnects]) stop();
  };
}

function startErrorMessage(error: unknown): string {
  if (!(error instanceof RecordingStartError)) return errorMessage(error, t('录音启动失败'));
  if (error.reason === 'microphone') return t('无法访问麦克风，请在系统设置中允许 Velmora 使用麦克风');
  if (error.reason === 'offline') return t('网络连接不可用，无法开始录音');
  return tText(error.serverMessage) || t('录音启动失败');
}

/** What people are told of an end that they did not bring about themselves. */
function endMessage({ kind, isFull, message = '' }: RecordingEnd): [text: string, tone: ToastTone] | null {
  if (isFull) return [t('录音已达 4 小时上限，已自动结束'), 'info'];
  if (kind === 'interrupted') return [t('录音被系统中断，已暂停'), 'error'];
  if (kind === 'lost' || kind === 'refused') return [tText(message) || t('网络连接中断，录音已暂停'), 'error'];
  return null;
}

/** What the user does about recordings. How that stands is in `useRecorderStore`. */
export const meetingRecorder = new MeetingRecorder(openRecordingLine);

/** Whether this phone records that meeting. */
export const isRecordedHere = (meetingId: string): boolean => useRecorderStore.getState().meetingId === meetingId;

export const installMeetingRecorder = (): void => void onSignedOut(() => meetingRecorder.abandon());
