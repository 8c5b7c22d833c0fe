import { createStore } from 'zustand/vanilla';
import { useHeardClip } from '@/core/busy/heard-clip';
import { isMeetingCallActive, useMeetingCallStore } from '@/core/busy/meeting-call';
import { isPhoneCallActive, usePhoneCallStore } from '@/core/busy/phone-call';
import { ensureMicrophone } from '@/core/microphone/microphone-access';
import { TARGET_SAMPLE_RATE } from '@/core/microphone/pcm';
import { getSocket, socketStatus } from '@/core/socket/socket';
import { t } from '@/i18n/locale';
import { onAppActivity } from '@/platform/app-state';
import { openMicrophone } from '@/platform/microphone';
import { Dictation, type DictationCallbacks } from './dictation';
import type { Unwritten } from './unwritten-sound';

export type VoiceStatus = {
  state: 'idle' | 'starting' | 'listening' | 'finishing' | 'error';
  /** From 0 to 1. */
  level: number;
  seconds: number;
};

/** Told at once, not when the screen draws again: a text that came late would be written twice. */
export type VoiceListener = {
  onText?: (text: string) => void;
  onDone?: (text: string) => void;
  onError?: (message: string) => void;
  /** Told of what was said and could not be written down for now. */
  onUnwritten?: (unwritten: Unwritten) => void;
};

const SILENT: VoiceStatus = { state: 'idle', level: 0, seconds: 0 };

const whyListen = () => ({
  icon: 'microphone' as const,
  title: t('语音输入'),
  body: t('语音输入需要使用麦克风：你说的话会实时转成文字填入输入框，由你确认后再发送'),
  confirm: t('允许'),
  dismiss: t('取消'),
});

/** Dictation for one screen: asks for the microphone and runs one dictation at a time. */
export class VoiceInput {
  readonly status = createStore<VoiceStatus>(() => SILENT);
  private dictation: Dictation | null = null;
  private isStarting = false;
  /** Another number tells a start that it was given up while it waited. */
  private attempt = 0;
  private listener: () => VoiceListener = () => ({});

  /** Settles once the dictation has begun, was refused or has failed to start. */
  start = async (): Promise<void> => {
    if (this.dictation || this.isStarting) return;
    this.isStarting = true;
    const attempt = ++this.attempt;
    const isCurrent = () => attempt === this.attempt;
    try {
      await this.begin(isCurrent);
    } catch {
      if (!isCurrent()) return;
      this.drop();
      this.fail(t('录音启动失败'));
    } finally {
      if (isCurrent()) this.isStarting = false;
    }
  };

  /** Listens no longer, and waits for the final text. */
  stop = (): void => {
    if (this.dictation) this.dictation.stop();
    else if (this.isStarting) this.cancel();
  };

  /** Waits no longer for words that take long. What was said can be written down later. */
  putAside = (): void => {
    if (this.dictation?.isLate) this.letGo();
  };

  /** Tries once more to have something written down. */
  resume = (unwritten: Unwritten): void => {
    if (this.dictation || this.isStarting) return;
    this.status.setState(SILENT);
    this.dictation = new Dictation(null, this.callbacks, () => {});
    this.dictation.resume(unwritten);
  };

  /** Drops the dictation and its text. */
  cancel = (): void => {
    this.attempt++;
    this.isStarting = false;
    this.drop();
    this.status.setState({ level: 0, state: 'idle' });
  };

  /** Serves a screen, whose listener may change with each draw, until the returned function is called. */
  attach(listener: () => VoiceListener): () => void {
    this.listener = listener;
    /** A call needs the microphone, and what is said there is none of the text's business. */
    const giveWay = () => {
      if (isMeetingCallActive() || isPhoneCallActive()) this.stop();
    };
    const stopWatching = [
      onAppActivity((activity) => {
        if (activity === 'background') this.dictation?.stop();
      }),
      useMeetingCallStore.subscribe(giveWay),
      usePhoneCallStore.subscribe(giveWay),
      // Whoever wants to hear a video has said all that they wanted to.
      useHeardClip.subscribe(({ id }) => id && this.stop()),
    ];
    return () => {
      for (const stop of stopWatching) stop();
      this.letGo();
    };
  }

  private letGo() {
    this.keep(this.dictation?.unwritten);
    this.cancel();
  }

  private async begin(isCurrent: () => boolean) {
    if (isMeetingCallActive()) return this.fail(t('会议进行中，无法使用语音输入'));
    if (isPhoneCallActive()) return this.fail(t('通话中，无法使用语音输入'));
    if ((await ensureMicrophone(whyListen())) !== 'granted' || !isCurrent()) return;
    useHeardClip.setState({ id: null });
    this.status.setState({ ...SILENT, state: 'starting' });
    const socket = socketStatus.getState() === 'failed' ? null : getSocket();
    const microphone = openMicrophone(TARGET_SAMPLE_RATE, (sound) => dictation.onAudio(sound));
    const dictation = new Dictation(socket, this.callbacks, microphone.close);
    this.dictation = dictation;
    await microphone.start();
    if (isCurrent()) await dictation.begin();
  }

  private readonly callbacks: DictationCallbacks = {
    onMode: () => {
      if (this.status.getState().state === 'starting') this.status.setState({ state: 'listening' });
    },
    onText: (text) => this.listener().onText?.(text),
    onLevel: (level) => this.status.setState({ level }),
    onElapsed: (seconds) => this.status.setState({ seconds }),
    onFinishing: () => this.status.setState({ level: 0, state: 'finishing' }),
    onDone: (text) => {
      this.dictation = null;
      this.status.setState({ level: 0, state: 'idle' });
      this.listener().onDone?.(text);
    },
    onError: (message, unwritten) => {
      this.dictation = null;
      this.keep(unwritten);
      this.fail(message);
    },
  };

  private fail(error: string) {
    this.status.setState({ level: 0, state: 'error' });
    this.listener().onError?.(error);
  }

  private keep(unwritten: Unwritten | null | undefined) {
    if (unwritten) this.listener().onUnwritten?.(unwritten);
  }

  private drop() {
    this.dictation?.cancel();
    this.dictation = null;
  }
}
