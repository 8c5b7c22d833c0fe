import type { Part, System } from './system';

type Output = 'bluetooth' | 'headset' | 'speaker' | 'earpiece';

/** Where calls can sound. While one lasts, the library takes what was chosen by hand, or else what the app prefers. */
export class Outputs {
  private connected: Output[] = ['speaker', 'earpiece'];
  private preferred: Output[] = [];
  /** In the order in which the app preferred them when the session began; none without one. */
  private order: Output[] = [];
  private byHand: Output | null = null;
  private turning = 0;

  constructor(private readonly system: System) {}

  /** Where the call sounds now. */
  get current(): Output | null {
    return this.byHand ?? this.known[0] ?? null;
  }

  connect(earphones: Output) {
    this.connected.push(earphones);
  }

  disconnect(earphones: Output) {
    this.connected = this.connected.filter((one) => one !== earphones);
    if (this.byHand === earphones) this.byHand = null;
  }

  /** With a plug in the phone the library takes the earpiece for gone, though what was chosen by hand goes on there. */
  private get known(): Output[] {
    const isPlugged = this.connected.includes('headset');
    return this.order.filter((one) => this.connected.includes(one) && !(isPlugged && one === 'earpiece'));
  }

  module(): Part {
    return {
      configureAudio: async ({ android }: { android: { preferredOutputList: Output[] } }) => {
        this.preferred = android.preferredOutputList;
      },
      startAudioSession: async () => {
        if (!this.order.length) this.turn(() => this.preferred);
      },
      stopAudioSession: async () => this.turn(() => []),
      getAudioOutputs: async () => this.known,
      selectAudioOutput: async (output: Output) => {
        if (this.known.includes(output)) this.byHand = output;
        return null;
      },
    };
  }

  /** It says so before it has. */
  private turn(orderThen: () => Output[]) {
    this.system.forget(this.turning);
    this.turning = this.system.later(() => {
      this.order = orderThen();
      this.byHand = null;
    });
  }
}
