import { expoModules } from './expo';
import { expoGlobal } from './expo-core';
import { moduleTable, type Native } from './fake';
import { libraryModules } from './libraries';
import { networkModules } from './network';
import { reactNativeGlobals, reactNativeModules } from './react-native';

/** Modules that libraries look for and do without: mostly those of iOS, of development builds and of other packages. */
const ABSENT = `AccessibilityManager EXDevLauncher ExpoGo ExpoObserve FrameRateLogger KeyboardObserver LinkingManager
  ModalManager NativeModulesProxy NativePerformanceCxx NativeUnimoduleProxy PlatformLocalStorage
  RNC_AsyncSQLiteDBStorage RNEdgeToEdge`.split(/\s+/);

/** Puts everything native in place that the bundle expects, except timers and views. Returns Expo's modules. */
export function installNative(native: Native): Record<string, object> {
  const { engine } = native;
  const fakes = { ...reactNativeModules(native), ...networkModules(native), ...libraryModules(native) };
  const expo = expoGlobal(native, expoModules(native), ABSENT);
  const globals = { ...reactNativeGlobals(native), nativeModuleProxy: moduleTable(engine, fakes, ABSENT), expo };
  Object.assign(engine.global, engine.adopt(globals));
  return expo.modules;
}
