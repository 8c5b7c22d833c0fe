import type { System } from './system';
import type { View, Views } from './views';

const HEIGHT = 300;

/** The keyboard, and the field that has the focus. */
export class Keyboard {
  private field: View | null = null;
  private isUp = false;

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
    const facts = { height: isUp ? HEIGHT : 0, duration: 250, timestamp: Date.now() };
    this.system.tell(`KeyboardController::keyboardDid${isUp ? 'Show' : 'Hide'}`, facts);
  }
}
