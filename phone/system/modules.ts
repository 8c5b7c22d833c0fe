import { silent } from './expo';
import type { Network } from './network';
import type { Part, System, Task } from './system';
import { SCREEN, type Views } from './views';

const nothing = () => {};
type Answer = (error: unknown, found?: unknown) => void;

/** What the device remembers for the app. */
function storageModule({ device: { store }, later }: System): Part {
  const answer = (to: Answer, found?: unknown) => void later(() => to(null, found));
  return {
    multiGet: (keys: string[], to: Answer) =>
      answer(
        to,
        keys.map((key) => [key, store[key] ?? null]),
      ),
    multiSet: (pairs: [string, string][], to: Answer) => {
      Object.assign(store, Object.fromEntries(pairs));
      answer(to);
    },
    multiRemove: (keys: string[], to: Answer) => {
      for (const key of keys) delete store[key];
      answer(to);
    },
    getAllKeys: (to: Answer) => answer(to, Object.keys(store)),
  };
}

const constants = (values: Part, more: Part = {}): Part => ({
  getConstants: () => values,
  addListener: nothing,
  removeListeners: nothing,
  ...more,
});

function platform(): Part {
  const dp = { ...SCREEN, scale: 2, fontScale: 1, densityDpi: 320 };
  const pixels = { ...dp, width: SCREEN.width * 2, height: SCREEN.height * 2 };
  const Dimensions = { window: dp, screen: dp, windowPhysicalPixels: pixels, screenPhysicalPixels: pixels };
  const reactNativeVersion = { major: 0, minor: 86, patch: 3 };
  return {
    PlatformConstants: constants({
      isTesting: false,
      reactNativeVersion,
      Version: 34,
      Release: '14',
      uiMode: 'normal',
    }),
    DeviceInfo: constants({ Dimensions, isEdgeToEdge: true }),
    SourceCode: constants({ scriptURL: 'file:///index.bundle' }),
    I18nManager: constants({ isRTL: false, doLeftAndRightSwapInRTL: true, localeIdentifier: 'zh_CN' }),
  };
}

const ABSENT = ['Performance', 'IntersectionObserver', 'MutationObserver', 'PerformanceObserver', 'ViewTransition'];

/** React Native's own modules, and those of libraries made for it alone. */
export function installModules(system: System, views: Views, network: Network) {
  const { device, later } = system;
  const storage = storageModule(system);
  const modules: Record<string, Part | null> = {
    ...Object.fromEntries(ABSENT.map((name) => [`Native${name}Cxx`, null])),
    ...platform(),
    AppState: constants(
      { initialAppState: 'active' },
      { getCurrentAppState: (answer: (state: Part) => void) => answer({ app_state: 'active' }) },
    ),
    StatusBarManager: constants(
      { HEIGHT: 24, DEFAULT_BACKGROUND_COLOR: 0 },
      { setColor: nothing, setTranslucent: nothing, setStyle: nothing, setHidden: nothing },
    ),
    Appearance: constants({}, { getColorScheme: () => 'light', setColorScheme: nothing }),
    IntentAndroid: {
      getInitialURL: async () => device.link ?? null,
      canOpenURL: async () => true,
      openURL: async (url: string) => void system.opened.push(url),
    },
    NativeMicrotasksCxx: { queueMicrotask: system.world.queueMicrotask },
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (task: (deadline: Part) => void) =>
        later(() => task({ didTimeout: false, timeRemaining: () => 20 }), 50),
      cancelIdleCallback: system.forget,
    },
    NativeDOMCxx: {
      ...views.measures(),
      linkRootNode: () => ({}),
      isConnected: () => true,
      getChildNodes: () => [],
      getParentNode: nothing,
    },
    WebSocketModule: network.socketModule(),
    PlatformLocalStorage: null,
    RNC_AsyncSQLiteDBStorage: null,
    RNCAsyncStorage: storage,
  };
  const isExpo = (name: string) => /^(EX|Expo|NativeUnimoduleProxy)/.test(name);
  const moduleCalled = (name: string) => {
    if (isExpo(name)) return null;
    if (!(name in modules)) modules[name] = silent(system, name);
    return modules[name];
  };
  Object.assign(system.world, {
    RN$Bridgeless: true,
    RN$registerCallableModule: (name: string, make: () => Record<string, Task>) => {
      system.callable[name] = make;
    },
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null,
    RN$LegacyInterop_UIManager_getDefaultEventTypes: () => [],
    __turboModuleProxy: moduleCalled,
    nativeModuleProxy: new Proxy(
      {},
      { get: (_, name) => (typeof name === 'symbol' || isExpo(name) ? undefined : moduleCalled(name)) },
    ),
  });
}
