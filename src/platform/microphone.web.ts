import type { CapturedSound, Microphone, MicrophonePermission } from './captured-sound';

/** Runs beside the page, as a module of its own: gathers the browser's short pieces into such as a phone gives. */
const COLLECTOR = `
registerProcessor('collector', class extends AudioWorkletProcessor {
  samples = new Int16Array(sampleRate / 10);
  length = 0;
  process([[channel = []]]) {
    for (const sample of channel) {
      this.samples[this.length++] = Math.max(-1, Math.min(1, sample)) * 32767;
      if (this.length < this.samples.length) continue;
      this.port.postMessage(this.samples.buffer);
      this.length = 0;
    }
    return true;
  }
});`;

const openStream = () => navigator.mediaDevices.getUserMedia({ audio: { channelCount: 1 } });

const stopStream = (stream: MediaStream) => {
  for (const track of stream.getTracks()) track.stop();
};

export async function getMicrophonePermission(): Promise<MicrophonePermission> {
  const { state } = await navigator.permissions.query({ name: 'microphone' as PermissionName });
  return { granted: state === 'granted', canAskAgain: state !== 'denied' };
}

/** A browser asks when the microphone is first opened. */
export async function askMicrophonePermission(): Promise<MicrophonePermission> {
  try {
    stopStream(await openStream());
    return { granted: true, canAskAgain: true };
  } catch {
    return getMicrophonePermission();
  }
}

/** Prepares the microphone, whose sound the browser brings to the wanted rate. */
export function openMicrophone(sampleRate: number, onSound: (sound: CapturedSound) => void): Microphone {
  const context = new AudioContext({ sampleRate });
  let stream: MediaStream | null = null;
  let isClosed = false;
  const close = () => {
    if (stream) stopStream(stream);
    if (!isClosed) void context.close();
    isClosed = true;
  };
  return {
    async start() {
      const code = URL.createObjectURL(new Blob([COLLECTOR], { type: 'text/javascript' }));
      await context.audioWorklet.addModule(code).finally(() => URL.revokeObjectURL(code));
      stream = await openStream();
      if (isClosed) return close();
      const collector = new AudioWorkletNode(context, 'collector');
      collector.port.onmessage = ({ data }: MessageEvent<ArrayBuffer>) => {
        if (!isClosed) onSound({ data, sampleRate: context.sampleRate, channels: 1 });
      };
      context.createMediaStreamSource(stream).connect(collector).connect(context.destination);
    },
    close,
  };
}
