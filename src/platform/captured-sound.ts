/** What both variants of `microphone` give: interleaved 16-bit samples, about 100 ms of them at a time. */
export type CapturedSound = { data: ArrayBuffer; sampleRate: number; channels: number };

export type Microphone = {
  start: () => Promise<void>;
  /** Works at any time, also while it is being started, and more than once. */
  close: () => void;
};

export type MicrophonePermission = { granted: boolean; canAskAgain: boolean };
