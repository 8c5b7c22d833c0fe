import { useIsFocused } from 'expo-router';
import { type Dispatch, useEffect, useRef, useState } from 'react';
import { useHeardClip } from '@/core/busy/heard-clip';
import { afterShown } from '@/platform/after-shown';
import type { VideoRef } from '@/platform/video-types';
import type { ClipAction, ClipState } from './clip';

const AWAKE_MS = 2500;
/** Videos that break off do so at once; one that has played for so long is sound. */
const SOUND_AFTER_SECONDS = 1;

type Playback = {
  /** The person wants it to play; it may still have to load. */
  wanted: boolean;
  playing: boolean;
  /** It has played before, so that there is something to control. */
  started: boolean;
  ended: boolean;
  loading: boolean;
  /** In seconds, as are the next two. */
  position: number;
  duration: number;
  buffered: number;
};

type PlaybackOptions = {
  /** Outlasts the player. */
  clipId: string;
  resume: ClipState['resume'];
  durationHint: number;
  dispatch: Dispatch<ClipAction>;
  onFramed: () => void;
};

/** Follows one player and steers it. */
export function usePlayback({ clipId, resume, durationHint, dispatch, onFramed }: PlaybackOptions) {
  const video = useRef<VideoRef>(null);
  const isFocused = useIsFocused();
  const isHeard = useHeardClip(({ id }) => id === clipId) && isFocused;
  const [state, setState] = useState<Playback>(() => ({
    wanted: resume.play && isHeard,
    playing: false,
    started: resume.time > 0,
    ended: false,
    loading: false,
    position: resume.time,
    duration: durationHint,
    buffered: 0,
  }));
  const change = (next: Partial<Playback>) => setState((last) => ({ ...last, ...next }));
  const [awake, wake] = useAwake();

  // Nobody listens to a video that another screen covers, or to two at once.
  useEffect(() => {
    if (isHeard) return;
    video.current?.pause();
    setState((last) => ({ ...last, wanted: false }));
  }, [isHeard]);

  const events = {
    onLoading: (loading: boolean) => change({ loading }),
    onDuration: (duration: number) => {
      if (duration > 0) change({ duration });
    },
    onPlaying: (playing: boolean) => {
      change(playing ? { playing, started: true, ended: false } : { playing });
      if (playing) wake();
    },
    onTime: (position: number, buffered: number) => {
      change({ position, buffered });
      if (position > 0) onFramed();
      if (state.playing && position >= resume.time + SOUND_AFTER_SECONDS) dispatch({ type: 'loaded' });
    },
    onFirstFrame: onFramed,
    onEnd: () => change({ wanted: false, playing: false, ended: true }),
    onError: (time: number) => dispatch({ type: 'error', time, playing: state.wanted }),
  };

  const toggle = () => {
    wake();
    useHeardClip.setState({ id: clipId });
    if (state.ended) video.current?.replay();
    else if (state.playing) video.current?.pause();
    else video.current?.play();
    change({ wanted: state.ended || !state.playing, ended: false });
  };
  const seek = (seconds: number) => {
    const position = Math.min(Math.max(seconds, 0), state.duration);
    video.current?.seek(position);
    change(position < state.duration ? { position, ended: false } : { position });
  };
  return { video, state, events, awake, wake, toggle, seek };
}

/** True for a while after each call of the second. */
function useAwake() {
  const [awake, setAwake] = useState(false);
  const stop = useRef<() => void>(undefined);
  useEffect(() => () => stop.current?.(), []);
  const wake = () => {
    setAwake(true);
    stop.current?.();
    stop.current = afterShown(AWAKE_MS, () => setAwake(false));
  };
  return [awake, wake] as const;
}
