import { createContext, runInContext } from 'node:vm';

export type Task = () => unknown;
export type Part = Record<string, unknown>;

/** What an app is given when it starts, besides its code. */
export type Device = {
  /** What the device remembers. The app writes into it, and the next start may get it again. */
  store: Record<string, string>;
  /** The link that starts the app. */
  link?: string;
  /** Where all the app's calls go, whatever host they name; without it no call is ever answered. */
  origin?: string;
};

/** The ground on which the system's parts stand: the app's own world, its errors, and what it is told. */
export class System {
  /** The app's global object. It knows nothing of Node. */
  readonly world: Part = createContext({ ArrayBuffer, Uint8Array, TextEncoder, TextDecoder, ReadableStream });
  /** Each would have ended the app. */
  readonly faults: string[] = [];
  /** What the app printed. */
  readonly said: string[] = [];
  /** What the app asked of the system that no part answers. */
  readonly unanswered = new Set<string>();
  readonly opened: string[] = [];
  readonly callable: Record<string, () => Record<string, (...given: unknown[]) => void>> = {};
  private readonly timers = new Map<number, ReturnType<typeof setTimeout>>();
  private lastTimer = 0;

  constructor(readonly device: Device) {
    runInContext('globalThis.self = globalThis.global = globalThis', this.world);
  }

  /** Runs what the app wants to have run. */
  run(task: Task): unknown {
    try {
      return task();
    } catch (error) {
      this.fail(error);
    }
  }

  fail = (error: unknown) => {
    const { stack, message } = (error ?? {}) as Partial<Error>;
    this.faults.push(String(stack ?? message ?? error));
  };

  later = (task: Task, ms = 0): number => {
    const id = ++this.lastTimer;
    const end = () => this.timers.delete(id) && this.run(task);
    this.timers.set(id, setTimeout(end, ms));
    return id;
  };

  every = (task: Task, ms: number): number => {
    const id = ++this.lastTimer;
    this.timers.set(
      id,
      setInterval(() => this.run(task), ms),
    );
    return id;
  };

  forget = (id: number) => {
    clearTimeout(this.timers.get(id));
    this.timers.delete(id);
  };

  /** Tells the app what has happened on the device. */
  tell(event: string, data?: unknown) {
    this.run(() => this.callable.RCTDeviceEventEmitter!().emit!(event, data));
  }

  /** After this nothing of the app runs any more. */
  end() {
    for (const timer of this.timers.values()) clearTimeout(timer);
    this.timers.clear();
  }
}
