import type { Ref } from 'react';

/** `headers` where the site itself hands out the video. */
export type VideoSource = { uri: string; headers?: Record<string, string> };

export type VideoRef = {
  play: () => void;
  pause: () => void;
  replay: () => void;
  seek: (seconds: number) => void;
  /** Rejects where the system doesn't allow it. */
  enterFullscreen: () => Promise<void>;
};

/** What both variants of `video` take. It fills its frame and brings no controls. Times are in seconds. */
export type VideoProps = {
  ref: Ref<VideoRef>;
  source: VideoSource;
  /** Where to begin, and whether at once; later changes have no effect. */
  startAt: number;
  autoPlay: boolean;
  muted: boolean;
  onMuted: (muted: boolean) => void;
  onLoading: (loading: boolean) => void;
  onDuration: (duration: number) => void;
  onPlaying: (playing: boolean) => void;
  /** Several times a second. */
  onTime: (position: number, buffered: number) => void;
  onFirstFrame: () => void;
  onEnd: () => void;
  /** Gets the place that was reached. */
  onError: (position: number) => void;
};
