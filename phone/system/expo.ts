import { randomUUID } from 'node:crypto';
import type { Network } from './network';
import type { Part, System } from './system';

const nothing = () => {};

class EventEmitter {
  addListener() {
    return { remove: nothing };
  }
  removeListener() {}
  removeAllListeners() {}
  emit() {}
  listenerCount() {
    return 0;
  }
}
class NativeModule extends EventEmitter {}
class SharedObject extends EventEmitter {
  release() {}
}

/** Requests as the app's `fetch` makes them. */
function fetchModule(network: Network): Part {
  type Answer = Awaited<ReturnType<Network['fetch']>>;
  class NativeResponse extends SharedObject {
    answer!: Answer;
    redirected = false;
    bodyUsed = false;
    get status() {
      return this.answer.status;
    }
    get statusText() {
      return this.answer.statusText;
    }
    get url() {
      return this.answer.url;
    }
    get _rawHeaders() {
      return this.answer.headers;
    }
    startStreaming = async () => new Uint8Array(this.answer.bytes);
    cancelStreaming = nothing;
    arrayBuffer = async () => this.answer.bytes;
    text = async () => new TextDecoder().decode(this.answer.bytes);
  }
  class NativeRequest extends SharedObject {
    constructor(readonly response: NativeResponse) {
      super();
    }
    async start(...call: Parameters<Network['fetch']>) {
      this.response.answer = await network.fetch(...call);
      return this.response;
    }
    cancel = nothing;
  }
  return { NativeRequest, NativeResponse };
}

const isAsync = /Async$|^get(Item|Initial|Current|Token|All)|^is.*Enabled$|^request|^load/;

/** Does nothing, whatever it is asked, and notes that. */
export function silent(system: System, name: string, known: Part = {}): Part {
  return new Proxy(known, {
    get(_, key) {
      if (key in known) return known[String(key)];
      if (typeof key === 'symbol' || ['then', 'toJSON', 'prototype', '$$typeof'].includes(key)) return undefined;
      if (key === 'getConstants') return () => ({});
      if (/^[A-Z]/.test(key) && known instanceof NativeModule) {
        known[key] = class extends SharedObject {};
      } else {
        known[key] = () => {
          system.unanswered.add(`${name}.${key}`);
          return isAsync.test(key) ? Promise.resolve(null) : undefined;
        };
      }
      return known[key];
    },
  });
}

const ABSENT = ['ExpoGo', 'ExpoObserve', 'ExpoAppMetrics', 'ExpoUpdates', 'NativeModulesProxy', 'DevLoadingView'];

/** The modules of Expo's libraries. */
export function installExpo(system: System, network: Network, manifest: string) {
  const { store, link } = system.device;
  const modules: Record<string, Part | null> = {
    ...Object.fromEntries(ABSENT.map((name) => [name, null])),
    ExpoDomWebViewModule: null,
    ExpoFetchModule: fetchModule(network),
    ExpoSecureStore: {
      getValueWithKeyAsync: async (key: string) => store[`secure:${key}`] ?? null,
      setValueWithKeyAsync: async (value: string, key: string) => {
        store[`secure:${key}`] = value;
      },
      deleteValueWithKeyAsync: async (key: string) => {
        delete store[`secure:${key}`];
      },
    },
    ExpoLocalization: {
      getLocales: () => [
        { languageTag: 'zh-Hans-CN', languageCode: 'zh', languageScriptCode: 'Hans', regionCode: 'CN' },
      ],
      getCalendars: () => [{ timeZone: 'Asia/Shanghai', uses24hourClock: true }],
    },
    ExponentConstants: { manifest, executionEnvironment: 'bare', statusBarHeight: 24 },
    ExpoAsset: { downloadAsync: async () => 'file:///asset' },
    ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: async () => {} },
    ExpoSplashScreen: {
      setOptions: nothing,
      hide: nothing,
      preventAutoHideAsync: async () => true,
      internalPreventAutoHideAsync: async () => true,
      internalMaybeHideAsync: async () => true,
    },
    ExpoLinking: { getLinkingURL: () => link ?? null },
    ExpoApplication: {
      applicationName: 'Velmora',
      nativeApplicationVersion: '1.0.0',
      nativeBuildVersion: '1',
      getLastUpdateTimeAsync: async () => 0,
    },
    ExpoDevice: { modelName: 'Phone', osVersion: '14', isDevice: true },
    ExpoCrypto: { randomUUID, getRandomValues: (array: Uint8Array<ArrayBuffer>) => crypto.getRandomValues(array) },
  };
  for (const module of Object.values(modules)) if (module) module.addListener ??= () => ({ remove: nothing });
  const moduleCalled = (name: string) => {
    if (!(name in modules)) modules[name] = silent(system, name, new NativeModule() as unknown as Part);
    return modules[name];
  };
  system.world.expo = {
    EventEmitter,
    NativeModule,
    SharedObject,
    SharedRef: SharedObject,
    modules: new Proxy(modules, { get: (_, name) => (typeof name === 'symbol' ? undefined : moduleCalled(name)) }),
    getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    uuidv4: randomUUID,
    reloadAppAsync: nothing,
    installModules: nothing,
  };
}
