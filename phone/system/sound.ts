import { type ExpoModules, SharedObject } from './expo';
import { Outputs } from './outputs';
import { MICROPHONE, type Permissions } from './permissions';
import { Service } from './service';
import type { Part, System } from './system';

const SOUND_MS = 100;
const SPEECH_MS = 2000;

/** What the phone hears and lets be heard. */
export class Sound {
  /** What a call plays meanwhile: the phone's own ringing, or the tone while another one rings. */
  tone: 'ring' | 'ringBack' | null = null;
  /** Whether the person talks in an ordinary phone call. */
  isOnPhone = false;
  readonly outputs: Outputs;
  readonly service: Service;

  constructor(
    private readonly system: System,
    private readonly permissions: Permissions,
  ) {
    this.outputs = new Outputs(system);
    this.service = new Service(system, permissions);
  }

  /** Whether the app hears anything. Android stops no microphone: whoever may not listen gets zeros. */
  get isHeard(): boolean {
    return !this.isOnPhone && (this.system.state === 'active' || this.service.mayListen);
  }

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
        getRecordingPermissionsAsync: () => this.permissions.get(MICROPHONE),
        requestRecordingPermissionsAsync: () => this.permissions.ask(MICROPHONE),
      },
      ...this.service.modules(),
    };
  }

  /** What the rooms of calls ask of the phone's sound. */
  sessionModule = (): Part => ({ addListener: () => {}, removeListeners: () => {}, ...this.outputs.module() });

  /** A microphone into which somebody says something, and then no more. No room is so quiet that there is nothing. */
  private microphone() {
    const { system, permissions } = this;
    const isHeard = () => this.isHeard;
    return class AudioStream extends SharedObject {
      private timer = 0;
      constructor(private readonly options: { sampleRate: number; channels: number }) {
        super();
      }
      async start() {
        const { granted } = await permissions.get(MICROPHONE);
        if (!granted) throw system.error('ERR_AUDIO_PERMISSIONS', 'Audio recording permission has not been granted');
        const { sampleRate, channels } = this.options;
        const samples = (channels * sampleRate * SOUND_MS) / 1000;
        const voice = Int16Array.from({ length: samples }, (_, at) => 9000 * Math.sin(at / 10));
        const quiet = Int16Array.from({ length: samples }, (_, at) => at % 3);
        let left = SPEECH_MS / SOUND_MS;
        const hear = () => {
          const sound = left-- > 0 ? voice : quiet;
          const data = isHeard() ? sound.slice().buffer : new ArrayBuffer(2 * samples);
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
