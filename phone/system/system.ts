import { createContext, runInContext } from 'node:vm';
import { ABSENT } from './absent';
import type { EventEmitter } from './expo';
import type { Push } from './notifications';

export type Task = () => unknown;
export type Part = Record<string, unknown>;

/** A file that its person has chosen in another app. */
export type Chosen = { name: string; content: string | Uint8Array };

/** What an app is given when it starts, besides its code. */
export type Device = {
  /** What the device remembers. The app writes into it, and the next start may get it again. */
  store: Record<string, string>;
  /** The languages that its person has chosen, the first one preferred most. */
  languages?: string[];
  /** What the app may do already. */
  allowed?: string[];
  /** The link that starts the app. */
  link?: string;
  /** The notification whose tap starts the app. */
  tapped?: Push;
  /** The folder that holds the app's own files. A new device makes its own, and the next start may get it again. */
  disk?: string;
  /** Where all the app's calls go, whatever host they name; without it no call is ever answered. */
  origin?: string;
};

const ANSWER_MS = 300;

/** Asked without a call, to tell what something is. */
const IDLE_QUESTIONS = ['then', 'toJSON', '$$typeof', 'prototype', 'constructor', 'default', '__esModule', 'nodeType'];

/** Bytes go to and fro between the app and its system, and both have to take them for such. */
const BYTES = {
  ...{ ArrayBuffer, DataView, BigInt64Array, BigUint64Array, Float32Array, Float64Array },
  ...{ Int8Array, Int16Array, Int32Array, Uint8Array, Uint8ClampedArray, Uint16Array, Uint32Array },
};

/** Names the global object as the phone does, and takes away what its engine lacks. */
const ENGINE = `
  globalThis.self = globalThis.global = globalThis;
  for (const name of ['Atomics', 'SharedArrayBuffer', 'WebAssembly']) delete globalThis[name];
  for (const name of ['DisplayNames', 'ListFormat', 'Locale', 'PluralRules', 'RelativeTimeFormat', 'Segmenter']) delete Intl[name];
`;

/** The ground on which the system's parts stand: the app's own world, its errors, and what it is told. */
export class System {
  /** The app's global object. Beyond the language itself it has what the phone's engine has, and nothing of Node. */
  readonly world: Part = createContext({ ...BYTES, TextEncoder, atob, btoa });
  /** Each would have ended the app, or shows that a part is missing here. */
  readonly faults: string[] = [];
  /** The addresses, files included, that were handed to other apps. */
  readonly opened: string[] = [];
  state: 'active' | 'background' = 'active';
  /** Hears when the start picture goes, which covers whatever the app draws. */
  onUncovered: Task = () => {};
  /** Whether a task of the app's goes on behind other apps. */
  hasTask = false;
  /** Nothing of the app runs any more. */
  isOver = false;
  private readonly callable: Record<string, () => Record<string, (...given: unknown[]) => unknown>> = {};
  private readonly whenBack: (() => void)[] = [];
  private readonly timers = new Map<number, ReturnType<typeof setTimeout>>();
  private lastTimer = 0;

  constructor(readonly device: Device) {
    runInContext(ENGINE, this.world);
    this.world.RN$registerCallableModule = (name: string, make: () => Record<string, () => unknown>) => {
      this.callable[name] = make;
    };
  }

  /** Calls what the app has registered for the system. */
  call(module: string, method: string, ...given: unknown[]) {
    return this.run(() => this.callable[module]!()[method]!(...given));
  }

  /** Tells the app what has happened on the device. */
  tell = (event: string, data?: unknown) => this.call('RCTDeviceEventEmitter', 'emit', event, data);

  /** The same for whoever listens to one of Expo's modules. */
  tellModule(name: string, event: string, data: unknown) {
    const { modules } = this.world.expo as { modules: Record<string, EventEmitter> };
    this.run(() => modules[name]!.emit(event, data));
  }

  /** Whether the app's timers run. */
  get isAwake(): boolean {
    return this.state === 'active' || this.hasTask;
  }

  /** Another app comes to the front. Resolves when the person is back. */
  openOther(address: string): Promise<void> {
    this.opened.push(address);
    this.go('background');
    return new Promise((done) => this.onceBack(done));
  }

  onceBack(task: () => void) {
    this.whenBack.push(task);
  }

  /** A question or a chooser of the system's own stands in front until the person has answered it, which pauses the app. */
  async coverApp(): Promise<void> {
    this.go('background');
    await new Promise<void>((answered) => this.later(answered, ANSWER_MS));
    this.go('active');
  }

  /** Puts the app behind others, or in front of them again. */
  go(state: System['state']) {
    this.state = state;
    this.later(() => this.tell('appStateDidChange', { app_state: state }));
    if (state === 'active') for (const done of this.whenBack.splice(0)) done();
  }

  /** Runs something of the app's. */
  run(task: Task): unknown {
    try {
      return task();
    } catch (error) {
      this.fail(error);
    }
  }

  fail = (error: unknown) => {
    const { stack, message } = (error ?? {}) as Partial<Error>;
    const lines = String(stack ?? message ?? error).split('\n');
    // What happens again and again is told once.
    if (!this.faults.some((one) => one.startsWith(lines[0]!))) this.faults.push(lines.slice(0, 8).join('\n'));
  };

  /** An error as the app gets it from the system. */
  error(code: string, message: string): Error {
    return Object.assign(new (runInContext('Error', this.world) as ErrorConstructor)(message), { code });
  }

  /** A native module. Whatever nobody has answered yet fails loudly, or it would hide faults. */
  module<M extends object>(name: string, known: M): M {
    const missing = (key: string) => () => {
      const error = this.error('ERR_NO_PART', `No part of the phone answers ${name}.${key}`);
      this.fail(error);
      throw error;
    };
    return new Proxy(known, {
      get(target, key, receiver) {
        if (key in target || typeof key === 'symbol' || IDLE_QUESTIONS.includes(key))
          return Reflect.get(target, key, receiver);
        return missing(key);
      },
    });
  }

  /** The modules among which a library looks for its own. One that nobody has named fails as loudly. */
  modules(known: Record<string, object>): Record<string, object | null> {
    return new Proxy<Record<string, object | null>>(known, {
      get: (_, name) => {
        if (typeof name === 'symbol') return undefined;
        if (name in known) return known[name];
        if (!ABSENT.includes(name)) this.fail(new Error(`No part of the phone is called ${name}`));
        return null;
      },
    });
  }

  later = (task: Task, ms = 0): number => {
    if (this.isOver) return 0;
    const id = ++this.lastTimer;
    const end = () => this.timers.delete(id) && this.run(task);
    this.timers.set(id, setTimeout(end, ms));
    return id;
  };

  every = (task: Task, ms: number): number => {
    if (this.isOver) return 0;
    const id = ++this.lastTimer;
    const again = () => this.run(task);
    this.timers.set(id, setInterval(again, ms));
    return id;
  };

  forget = (id: number) => {
    clearTimeout(this.timers.get(id));
    this.timers.delete(id);
  };

  /** Android ends the app behind another one. What the app waits for never comes. */
  endForever(): Promise<never> {
    this.end();
    return new Promise(() => {});
  }

  end() {
    this.isOver = true;
    for (const timer of this.timers.values()) clearTimeout(timer);
    this.timers.clear();
  }
}
