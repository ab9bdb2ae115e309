import type { Callback } from '../support/engine';
import { constants, ignoring, listeners, nothing, type Fakes, type Native } from './fake';

export const WINDOW = { x: 0, y: 0, width: 360, height: 740 };
export const INSETS = { top: 24, bottom: 48, left: 0, right: 0 };
const PIXELS = { width: 720, height: 1480, scale: 2, fontScale: 1, densityDpi: 320 };

/** The globals that Hermes and React Native's native side have ready before the bundle runs, except timers. */
export function reactNativeGlobals({ engine }: Native): object {
  const startedAt = performance.now();
  return {
    RN$Bridgeless: true,
    HermesInternal: {
      hasPromise: () => true,
      getRuntimeProperties: () => ({}),
      enablePromiseRejectionTracker: nothing,
    },
    nativePerformanceNow: () => performance.now() - startedAt,
    TextEncoder: class {
      encode = (text = '') => engine.adopt(Buffer.from(text));
    },
    atob,
    btoa,
    __nativeComponentRegistry__hasComponent: () => true,
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({ NativeProps: {}, Commands: {} }),
    RN$LegacyInterop_UIManager_getDefaultEventTypes: () => ({}),
  };
}

interface Exception {
  message: string;
  isFatal: boolean;
  extraData?: { rawStack?: string };
}

/** React Native's own modules, except those of the network. */
export function reactNativeModules({ engine, device, appState }: Native): Fakes {
  const tellsNo = (callback: Callback) => engine.callLater(callback, false);
  return {
    AccessibilityInfo: {
      isReduceMotionEnabled: tellsNo,
      isTouchExplorationEnabled: tellsNo,
      getRecommendedTimeoutMillis: (usual: number, callback: Callback) => engine.callLater(callback, usual),
    },
    Appearance: { ...listeners, getColorScheme: () => 'light', setColorScheme: nothing },
    AppState: {
      ...listeners,
      getConstants: () => ({ initialAppState: appState() }),
      getCurrentAppState: (callback: Callback) => engine.call(callback, { app_state: appState() }),
    },
    DeviceEventManager: { invokeDefaultBackPressHandler: () => void (device.timesLeft += 1) },
    DeviceInfo: constants({ Dimensions: { windowPhysicalPixels: PIXELS, screenPhysicalPixels: PIXELS } }),
    ExceptionsManager: {
      reportException({ message, isFatal, extraData }: Exception) {
        // The others come from `console.error`, and are reported there.
        if (isFatal) engine.report(`Crash: ${extraData?.rawStack ?? message}`);
      },
    },
    I18nManager: constants({ isRTL: false }),
    ImageLoader: {},
    IntentAndroid: { getInitialURL: () => Promise.resolve(device.link) },
    NativeAnimatedModule: animations(engine),
    NativeDOMCxx: {
      linkRootNode: () => ({}),
      getChildNodes: () => [],
      getParentNode: () => null,
      isConnected: () => true,
      ...ignoring('measure measureInWindow measureLayout'),
    },
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (callback: Callback) =>
        engine.global.setTimeout(() => engine.call(callback, { didTimeout: false, timeRemaining: () => 10 })),
      cancelIdleCallback: (id: number) => engine.global.clearTimeout(id),
    },
    NativeMicrotasksCxx: { queueMicrotask: (callback: Callback) => queueMicrotask(() => engine.call(callback)) },
    // A flag without an answer takes its default.
    NativeReactNativeFeatureFlagsCxx: new Proxy({}, { has: () => true, get: () => nothing }),
    PermissionsAndroid: {},
    PlatformConstants: constants({
      Version: 29,
      Release: '10',
      uiMode: 'normal',
      reactNativeVersion: { major: 0, minor: 86, patch: 3 },
    }),
    SoundManager: { playTouchSound: nothing },
    SourceCode: constants({ scriptURL: 'assets://index.android.bundle' }),
    StatusBarManager: {
      ...constants({ HEIGHT: INSETS.top }),
      ...ignoring('setColor setHidden setStyle setTranslucent'),
    },
    ToastAndroid: { ...constants({ SHORT: 0, LONG: 1 }), ...ignoring('show') },
    WebSocketModule: {},
  };
}

/** Every animation is at its end at once. */
function animations(engine: Native['engine']): object {
  const ignored = ignoring(`addAnimatedEventToView connectAnimatedNodes connectAnimatedNodeToView createAnimatedNode
    disconnectAnimatedNodeFromView disconnectAnimatedNodes dropAnimatedNode finishOperationBatch getValue
    removeAnimatedEventFromView restoreDefaultValues setAnimatedNodeValue startListeningToAnimatedNodeValue
    startOperationBatch stopAnimation stopListeningToAnimatedNodeValue`);
  return {
    ...listeners,
    ...ignored,
    startAnimatingNode(_id: number, _node: number, { iterations }: { iterations?: number }, onEnd: Callback) {
      if (iterations !== -1) engine.callLater(onEnd, { finished: true });
    },
  };
}
