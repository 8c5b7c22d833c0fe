import type { VideoSource } from '@/platform/video-types';

/** One video in its frame, from the poster to playing. */
export type ClipState = {
  phase: 'idle' | 'linking' | 'ready' | 'failed';
  /** Only while ready. */
  source: VideoSource | null;
  /** How often it was loaded anew by itself since it last played. */
  reloads: number;
  /** Where the next player begins, in seconds, and whether it plays at once. */
  resume: { time: number; play: boolean };
  /** Names the player: each link gets a new one. */
  attempt: number;
};

export type ClipAction =
  | { type: 'play' | 'linkFailed' | 'stop' }
  | { type: 'linked'; source: VideoSource }
  /** It has surely played for a while: a video whose beginning loads may still break off at once. */
  | { type: 'loaded' }
  | { type: 'error'; time: number; playing: boolean };

const MAX_RELOADS = 1;

export const INITIAL_CLIP: ClipState = {
  phase: 'idle',
  source: null,
  reloads: 0,
  resume: { time: 0, play: false },
  attempt: 0,
};

/** What doesn't fit the phase comes too late and changes nothing. */
export function clipReducer(state: ClipState, action: ClipAction): ClipState {
  const { phase, reloads, resume, attempt } = state;
  switch (action.type) {
    case 'play':
      if (phase !== 'idle' && phase !== 'failed') return state;
      return { ...state, phase: 'linking', reloads: 0, resume: { time: resume.time, play: true } };
    case 'linked':
      return phase === 'linking' ? { ...state, phase: 'ready', source: action.source, attempt: attempt + 1 } : state;
    case 'linkFailed':
      return phase === 'linking' ? { ...state, phase: 'failed' } : state;
    case 'loaded':
      return phase === 'ready' && reloads ? { ...state, reloads: 0 } : state;
    case 'error':
      return phase === 'ready' ? afterError(state, action) : state;
    case 'stop':
      return phase === 'idle' ? state : { ...INITIAL_CLIP, attempt };
  }
}

/** The first failure loads the video anew where it broke off. After a second one the person decides. */
function afterError(state: ClipState, { time, playing }: { time: number; playing: boolean }): ClipState {
  const at = Number.isFinite(time) && time > 0 ? time : 0;
  if (state.reloads >= MAX_RELOADS)
    return { ...state, phase: 'failed', source: null, resume: { time: at, play: true } };
  const reloads = state.reloads + 1;
  return { ...state, phase: 'linking', source: null, reloads, resume: { time: at, play: playing } };
}
