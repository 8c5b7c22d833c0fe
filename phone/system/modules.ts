// biome-ignore lint/suspicious/noReactNativeDeepImports: nothing else tells the version without running React Native
import { version as reactNative } from 'react-native/package.json';
import type { Animations } from './animations';
import { dialogModules } from './dialogs';
import { gestureModule } from './gestures';
import type { Media } from './media';
import type { Network } from './network';
import type { Permissions } from './permissions';
import type { Sound } from './sound';
import { storageModule } from './storage';
import type { Part, System } from './system';
import { INSETS, SCREEN, type Views } from './views';

const nothing = () => {};
const events = { addListener: nothing, removeListeners: nothing };
const constants = (values: Part, more: Part = {}): Part => ({ getConstants: () => values, ...events, ...more });

function platform(): Record<string, Part> {
  const dp = { ...SCREEN, scale: 2, fontScale: 1, densityDpi: 320 };
  const pixels = { ...dp, width: SCREEN.width * 2, height: SCREEN.height * 2 };
  const Dimensions = { window: dp, screen: dp, windowPhysicalPixels: pixels, screenPhysicalPixels: pixels };
  const [major, minor, patch] = reactNative.split('.').map(Number);
  return {
    Appearance: constants({}, { getColorScheme: () => 'light', setColorScheme: nothing }),
    DeviceInfo: constants({ Dimensions, isEdgeToEdge: true }),
    I18nManager: constants({ isRTL: false, doLeftAndRightSwapInRTL: true, localeIdentifier: 'zh_CN' }),
    PlatformConstants: constants({
      isTesting: false,
      reactNativeVersion: { major, minor, patch },
      Version: 34,
      Release: '14',
      uiMode: 'normal',
    }),
    SourceCode: constants({ scriptURL: 'file:///index.bundle' }),
    StatusBarManager: constants(
      { HEIGHT: INSETS.top, DEFAULT_BACKGROUND_COLOR: 0 },
      { setColor: nothing, setTranslucent: nothing, setStyle: nothing, setHidden: nothing },
    ),
  };
}

type Parts = {
  views: Views;
  network: Network;
  animations: Animations;
  permissions: Permissions;
  sound: Sound;
  media: Media;
};

function modulesOf(system: System, parts: Parts): Record<string, Part> {
  const { device, later } = system;
  return {
    ...platform(),
    ...dialogModules(system, parts.views),
    AccessibilityInfo: {
      isTouchExplorationEnabled: (answer: (on: boolean) => void) => answer(false),
      isReduceMotionEnabled: (answer: (on: boolean) => void) => answer(false),
      getRecommendedTimeoutMillis: (ms: number, answer: (ms: number) => void) => answer(ms),
      announceForAccessibility: nothing,
    },
    AppState: constants(
      { initialAppState: 'active' },
      { getCurrentAppState: (answer: (state: Part) => void) => answer({ app_state: system.state }) },
    ),
    BlobModule: {
      ...constants({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: 'com.velmora.app.blobs' }),
      createFromParts: nothing,
      release: nothing,
      addNetworkingHandler: nothing,
    },
    DeviceEventManager: { invokeDefaultBackPressHandler: () => system.go('background') },
    FileReaderModule: {},
    HeadlessJsTaskSupport: {},
    IntentAndroid: {
      getInitialURL: async () => device.link ?? null,
      canOpenURL: async () => true,
      openURL: async (url: string) => void system.openOther(url),
      openSettings: async () => void system.openOther('settings'),
    },
    ImageLoader: {},
    KeyboardController: {
      ...constants({ keyboardBorderRadius: 0 }),
      setInputMode: nothing,
      setDefaultMode: nothing,
      preload: nothing,
      dismiss: nothing,
      viewPositionInWindow: parts.views.viewPositionInWindow,
    },
    LivekitReactNativeModule: parts.sound.sessionModule(),
    NativeAnimatedModule: parts.animations.module(),
    NativeDOMCxx: {
      ...parts.views.measures(),
      linkRootNode: () => ({}),
      isConnected: () => true,
      getChildNodes: () => [],
      getParentNode: nothing,
    },
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (task: (deadline: Part) => void) =>
        later(() => task({ didTimeout: false, timeRemaining: () => 20 }), 50),
      cancelIdleCallback: system.forget,
    },
    NativeMicrotasksCxx: { queueMicrotask: system.world.queueMicrotask },
    Networking: parts.network.requestModule(),
    PermissionsAndroid: parts.permissions.module(),
    RNCWebViewModule: { isFileUploadSupported: async () => true, shouldStartLoadWithLockIdentifier: nothing },
    RNCSafeAreaContext: constants({ initialWindowMetrics: { insets: INSETS, frame: { x: 0, y: 0, ...SCREEN } } }),
    RNGestureHandlerModule: gestureModule(),
    RNSModule: {},
    RNSVGRenderableModule: {},
    RNSVGSvgViewModule: {},
    RNCAsyncStorage: storageModule(system),
    SoundManager: { playTouchSound: nothing },
    Vibration: { vibrate: nothing, vibrateByPattern: nothing, cancel: nothing },
    WebRTCModule: parts.media.module(),
    WebSocketModule: parts.network.socketModule(),
  };
}

/** Gives the app React Native's own modules, and those of libraries made for it alone. */
export function installModules(system: System, parts: Parts) {
  const known = Object.entries(modulesOf(system, parts)).map(([name, part]) => [name, system.module(name, part)]);
  const modules = system.modules({
    ...Object.fromEntries(known),
    // All of them as the app's own code has them.
    NativeReactNativeFeatureFlagsCxx: new Proxy({}, { get: () => nothing }),
  });
  Object.assign(system.world, {
    RN$Bridgeless: true,
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null,
    RN$LegacyInterop_UIManager_getDefaultEventTypes: () => [],
    __turboModuleProxy: (name: string) => modules[name],
    nativeModuleProxy: modules,
  });
}
