import { type ExpoModules, SharedObject } from './expo';
import type { System } from './system';

const DURATION = 2;
const TICK_SECONDS = 0.25;

/** Players of videos, all of which are as long. */
export function videoModules(system: System): ExpoModules {
  class VideoPlayer extends SharedObject {
    playing = false;
    currentTime = 0;
    duration = DURATION;
    timeUpdateEventInterval = 0;
    private isMuted = false;
    private timer = 0;

    constructor(source: unknown) {
      super();
      system.later(() => this.emit('statusChange', { status: 'loading' }));
      system.later(() => {
        this.emit('sourceLoad', { videoSource: source, duration: DURATION });
        this.emit('statusChange', { status: 'readyToPlay', oldStatus: 'loading' });
      });
    }

    get muted() {
      return this.isMuted;
    }

    set muted(muted: boolean) {
      this.isMuted = muted;
      system.later(() => this.emit('mutedChange', { muted }));
    }

    play() {
      this.turn(true);
      this.timer ||= system.every(() => this.goOn(), TICK_SECONDS * 1000);
    }

    pause() {
      this.turn(false);
      system.forget(this.timer);
      this.timer = 0;
    }

    replay() {
      this.currentTime = 0;
      this.play();
    }

    override release() {
      this.pause();
    }

    private turn(playing: boolean) {
      if (playing !== this.playing) system.later(() => this.emit('playingChange', { isPlaying: playing }));
      this.playing = playing;
    }

    private goOn() {
      this.currentTime = Math.min(DURATION, this.currentTime + TICK_SECONDS);
      this.emit('timeUpdate', { currentTime: this.currentTime, bufferedPosition: DURATION });
      if (this.currentTime < DURATION) return;
      this.pause();
      this.emit('playToEnd');
    }
  }
  return { ExpoVideo: { VideoPlayer } };
}
