import { type ExpoModules, SharedObject } from './expo';
import type { Permissions } from './permissions';
import type { Part, System } from './system';

const SOUND_MS = 100;
const SPEECH_MS = 2000;
const done = async () => null;

/** What the phone hears and lets be heard. */
export class Sound {
  /** What a call plays meanwhile: the phone's own ringing, or the tone while another one rings. */
  tone: 'ring' | 'ringBack' | null = null;
  private isTalking = false;

  constructor(
    private readonly system: System,
    private readonly permissions: Permissions,
  ) {}

  modules(): ExpoModules {
    const play = (tone: Sound['tone']) => async () => {
      this.tone = tone;
    };
    return {
      CallProximity: { setEnabled: async () => true },
      CallTone: { ring: play('ring'), ringBack: play('ringBack'), stop: play(null) },
      ExpoAudio: {
        AudioStream: this.microphone(),
        // The library changes them, but the app plays and records in other ways.
        AudioPlayer: class extends SharedObject {},
        AudioPlaylist: class extends SharedObject {},
        AudioRecorder: class extends SharedObject {},
        getRecordingPermissionsAsync: () => this.permissions.get('android.permission.RECORD_AUDIO'),
        requestRecordingPermissionsAsync: () => this.permissions.ask('android.permission.RECORD_AUDIO'),
      },
      RecordingService: { start: done, stop: done },
    };
  }

  /** Where a call sounds. Outputs are known only while somebody talks. */
  sessionModule(): Part {
    return {
      addListener: () => {},
      removeListeners: () => {},
      configureAudio: done,
      startAudioSession: async () => {
        this.isTalking = true;
      },
      stopAudioSession: async () => {
        this.isTalking = false;
      },
      getAudioOutputs: async () => (this.isTalking ? ['speaker', 'earpiece'] : []),
      selectAudioOutput: done,
    };
  }

  /** A microphone into which somebody says something, and then no more. */
  private microphone() {
    const { system, permissions } = this;
    return class AudioStream extends SharedObject {
      private timer = 0;
      constructor(private readonly options: { sampleRate: number; channels: number }) {
        super();
      }
      async start() {
        const { granted } = await permissions.get('android.permission.RECORD_AUDIO');
        if (!granted) throw system.error('ERR_AUDIO_PERMISSIONS', 'Audio recording permission has not been granted');
        const { sampleRate, channels } = this.options;
        const samples = (channels * sampleRate * SOUND_MS) / 1000;
        const voice = Int16Array.from({ length: samples }, (_, at) => 9000 * Math.sin(at / 10));
        let left = SPEECH_MS / SOUND_MS;
        const hear = () => {
          const data = left-- > 0 ? voice.slice().buffer : new ArrayBuffer(2 * samples);
          this.emit('audioStreamBuffer', { data, sampleRate, channels });
        };
        this.timer = system.every(hear, SOUND_MS);
      }
      stop() {
        system.forget(this.timer);
      }
    };
  }
}
