import { createListeners } from '@/core/listeners';
import type { RecordingLine } from './recording-line';

export const OK = { ok: true };
export const HELD = { ok: false, message: '录音已在其他设备进行中' };

/** A line whose state the test decides, and what the site got by it. */
export class FakeLine implements RecordingLine {
  connected = true;
  /** Gone already, though nobody has noticed. */
  isDead = false;
  answer: () => unknown = () => OK;
  readonly sent: string[] = [];
  readonly stored: number[] = [];
  /** When each frame was handed over, also those that a dead line has lost. */
  readonly carriedAt = new Map<number, number>();
  asked = 0;
  closed = false;
  private readonly connects = createListeners();
  private readonly disconnects = createListeners();
  readonly onConnect = this.connects.add;
  readonly onDisconnect = this.disconnects.add;

  connect = () => {
    this.asked += 1;
  };
  close = () => {
    this.closed = true;
  };
  emit = (event: string, frame?: unknown) => {
    if (event !== 'mrec.chunk') return void this.sent.push(event);
    this.sent.push(String((frame as ArrayBuffer).byteLength));
    const [sample = 0] = new Int16Array(frame as ArrayBuffer);
    this.carriedAt.set(sample, Date.now());
    if (!this.isDead) this.stored.push(sample);
  };
  request = async () => {
    const answer = this.isDead ? 'none' : this.answer();
    if (answer === 'none') throw new Error('timeout');
    return answer;
  };

  drop() {
    this.connected = false;
    this.disconnects.call();
  }

  async comeBack() {
    this.connected = true;
    this.isDead = false;
    this.connects.call();
    await jest.advanceTimersByTimeAsync(0);
  }
}
