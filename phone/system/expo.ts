import { randomUUID } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Part, System } from './system';

type Listener = (...given: never[]) => void;

/** What hears of events, as the objects of Expo's libraries do. */
export class EventEmitter {
  private listeners: Record<string, Set<Listener>> = {};

  addListener(event: string, listener: Listener) {
    this.listeners[event] ??= new Set();
    this.listeners[event].add(listener);
    return { remove: () => this.removeListener(event, listener) };
  }

  removeListener(event: string, listener: Listener) {
    this.listeners[event]?.delete(listener);
  }

  removeAllListeners(event: string) {
    delete this.listeners[event];
  }

  listenerCount = (event: string) => this.listeners[event]?.size ?? 0;

  emit(event: string, ...data: unknown[]) {
    for (const listener of [...(this.listeners[event] ?? [])]) (listener as (...given: unknown[]) => void)(...data);
  }
}

/** An object that lives in the native half of a library, until the app lets go of it. */
export class SharedObject extends EventEmitter {
  release() {}
}

export type ExpoModules = Record<string, Part>;

/** The libraries whose views the app shows, by the name of the module that brings them. */
const VIEWS: Record<string, string> = {
  ExpoBlur: 'node_modules/expo-blur',
  ExpoCamera: 'node_modules/expo-camera',
  ExpoImage: 'node_modules/expo-image',
  ExpoVideo: 'node_modules/expo-video',
  WebPages: 'modules/web-pages',
};

/** What a library's views take and tell, as its Kotlin names it. */
function viewConfigOf(module: string) {
  const folder = VIEWS[module];
  if (!folder) throw new Error(`Nobody has said where the views of ${module} come from`);
  const sources = readdirSync(join(folder, 'android/src/main'), { recursive: true }).map(String);
  const code = sources
    .filter((file) => file.endsWith('.kt'))
    .map((file) => readFileSync(join(folder, 'android/src/main', file), 'utf8'))
    .join();
  const props = [...code.matchAll(/\bProp\("(\w+)"/g)].map(([, name]) => [name, true]);
  const events = [...code.matchAll(/"on([A-Z]\w+)"/g)].map(([, name]) => [
    `top${name}`,
    { registrationName: `on${name}` },
  ]);
  return { validAttributes: Object.fromEntries(props), directEventTypes: Object.fromEntries(events) };
}

type SharedClass = new (...given: unknown[]) => SharedObject;
const isSharedClass = (value: unknown): value is SharedClass =>
  typeof value === 'function' && value.prototype instanceof SharedObject;

/** What the app makes of a module's classes fails as loudly as the module itself. */
function loud(system: System, module: string, part: Part): Part {
  const wrapped = (name: string, Shared: SharedClass) =>
    class extends Shared {
      constructor(...given: unknown[]) {
        super(...given);
        // biome-ignore lint/correctness/noConstructorReturn: whatever the app asks of the object goes through this
        return system.module(`${module}.${name}`, this);
      }
    };
  const entries = Object.entries(part);
  return Object.fromEntries(entries.map(([key, value]) => [key, isSharedClass(value) ? wrapped(key, value) : value]));
}

/** Gives the app the modules of Expo's libraries. */
export function installExpo(system: System, parts: ExpoModules) {
  const modules: Record<string, object> = {};
  for (const [name, part] of Object.entries(parts)) {
    const emitter = Object.assign(
      new EventEmitter(),
      { __expo_module_name__: name, ViewPrototypes: {} },
      loud(system, name, part),
    );
    modules[name] = system.module(name, emitter);
  }
  system.world.expo = {
    EventEmitter,
    NativeModule: EventEmitter,
    SharedObject,
    SharedRef: SharedObject,
    modules: system.modules(modules),
    getViewConfig: viewConfigOf,
    uuidv4: randomUUID,
  };
}
