import type { System } from './system';
import type { View, Views } from './views';

const HEIGHT = 300;
const FRAME_MS = 16;
const FRAMES = 15;

/** The keyboard, and the field that has the focus. */
export class Keyboard {
  /** It comes or goes, and what it moves is hard to hit. */
  moves = false;
  private field: View | null = null;
  private isUp = false;
  private height = 0;
  private frame = 0;

  constructor(
    private readonly system: System,
    private readonly views: Views,
  ) {}

  focus(field: View) {
    if (this.field?.tag !== field.tag) {
      this.blur();
      this.field = field;
      this.views.event(field, 'topFocus');
    }
    this.turn(true);
  }

  /** Takes the focus from the field, or from that one only. */
  blur(field = this.field) {
    if (!this.field || this.field.tag !== field?.tag) return;
    this.views.event(this.field, 'topBlur');
    this.field = null;
    this.turn(false);
  }

  /** The back key closes it, and leaves the field its focus. Tells whether there was anything to close. */
  close(): boolean {
    const wasUp = this.isUp;
    this.turn(false);
    return wasUp;
  }

  private turn(isUp: boolean) {
    if (isUp === this.isUp) return;
    this.isUp = isUp;
    this.system.forget(this.frame);
    this.move();
  }

  /** What avoids the keyboard gets another height with every frame. */
  private move = () => {
    const end = this.isUp ? HEIGHT : 0;
    this.height += Math.sign(end - this.height) * (HEIGHT / FRAMES);
    this.views.cover(this.height);
    this.moves = this.height !== end;
    if (this.moves) {
      this.frame = this.system.later(this.move, FRAME_MS);
      return;
    }
    const facts = { height: end, duration: FRAMES * FRAME_MS, timestamp: Date.now() };
    this.system.tell(`KeyboardController::keyboardDid${this.isUp ? 'Show' : 'Hide'}`, facts);
  };
}
