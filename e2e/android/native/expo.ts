import { createHash, randomFillSync } from 'node:crypto';

import { expo as appConfig } from '../../../app.json';
import { SharedObject } from './expo-core';
import { answers, done, inBackground, listeners, nothing, type Fakes, type Native, type Notice } from './fake';
import { fileModules } from './files';
import { expoFetch } from './network';

export const TASK_EVENT = 'TaskManager.executeTask';

const GRANTED = { status: 'granted', granted: true, canAskAgain: true, expires: 'never' };
const AVAILABLE = 2;

const sha256 = (data: string | Uint8Array) => createHash('sha256').update(data).digest();

/** Expo's libraries. An empty fake lets its library load; a journey that uses the library adds what it calls. */
export function expoModules(native: Native): Fakes {
  return {
    ...fileModules(native),
    ...secrets(native),
    ...backgroundTasks(native),
    ...notifications(native),
    ...position(native),
    ExponentAccelerometer: { ...listeners, setUpdateInterval: nothing },
    ExponentConstants: { manifest: JSON.stringify(appConfig), executionEnvironment: 'bare', appOwnership: null },
    ExponentImagePicker: {},
    ExpoApplication: { applicationId: appConfig.android.package, nativeApplicationVersion: appConfig.version },
    ExpoAsset: { downloadAsync: inBackground((name: string) => `file:///android_res/${name}`) },
    ExpoCamera: {},
    ExpoDevice: { isDevice: true, osVersion: '10', modelName: 'Murah 1', deviceName: 'HP', totalMemory: 4e9 },
    ExpoFetchModule: expoFetch(native),
    ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: done },
    ExpoFontUtils: {},
    ExpoHaptics: { impactAsync: done, notificationAsync: done },
    ExpoImage: {
      Image: SharedObject,
      prefetch: answers(false),
      getCachePathAsync: answers(null),
      clearDiskCache: answers(true),
      clearMemoryCache: answers(true),
    },
    ExpoImageManipulator: {},
    ExpoIntentLauncher: {},
    ExpoKeepAwake: { activate: done, deactivate: done },
    ExpoLinearGradient: {},
    ExpoLinking: { getLinkingURL: () => null },
    ExpoMediaLibrary: {},
    ExpoMlkitOcr: {},
    ExpoNavigationBar: { setStyle: done, setHidden: done },
    ExpoRouter: {},
    ExpoSplashScreen: {
      preventAutoHideAsync: done,
      internalPreventAutoHideAsync: done,
      internalMaybeHideAsync: done,
      hide: nothing,
    },
    ExpoSystemUI: {},
    ExpoUI: {},
    // As in a build that names no server for updates.
    ExpoUpdates: { isEnabled: false, isEmergencyLaunch: false, manifestString: '', commitTime: 0, initialContext: {} },
  };
}

interface SecretOptions {
  keychainService: string;
}

function secrets({ device }: Native): Fakes {
  const placeOf = (name: string, { keychainService: key }: SecretOptions) => `${key}-${name}`;
  function crypt(text: string, { keychainService: key }: SecretOptions): string {
    if (device.lostKeys.has(key)) throw new Error('Keystore operation failed');
    return text;
  }
  function get(name: string, options: SecretOptions): string | null {
    const text = device.secrets.get(placeOf(name, options));
    return text === undefined ? null : crypt(text, options);
  }
  const set = (text: string, name: string, options: SecretOptions) =>
    void device.secrets.set(placeOf(name, options), crypt(text, options));
  const remove = (name: string, options: SecretOptions) => void device.secrets.delete(placeOf(name, options));
  return {
    ExpoCrypto: {
      getRandomValues: (bytes: Uint8Array) => void randomFillSync(bytes),
      digest: (_algorithm: string, result: Uint8Array, data: Uint8Array) => result.set(sha256(data)),
      digestAsync: undefined,
      digestStringAsync: inBackground((_algorithm: string, text: string) => sha256(text).toString('hex')),
    },
    ExpoCryptoAES: { EncryptionKey: SharedObject, SealedData: SharedObject },
    ExpoSecureStore: {
      getValueWithKeySync: get,
      setValueWithKeySync: set,
      getValueWithKeyAsync: inBackground(get),
      setValueWithKeyAsync: inBackground(set),
      deleteValueWithKeyAsync: inBackground(remove),
    },
  };
}

/** In the middle of the demo data. */
const POSITION = {
  coords: { latitude: -0.975, longitude: 122.75, accuracy: 12, altitude: null, heading: null, speed: null },
  timestamp: 0,
};

/** A phone that stands still. A watch reports nothing, but the phone knows of it until it ends. */
function position({ engine, device: { positionWatches } }: Native): Fakes {
  engine.atExit(() => positionWatches.clear());
  const current = () => ({ ...POSITION, timestamp: Date.now() });
  return {
    ExpoLocation: {
      getForegroundPermissionsAsync: answers(GRANTED),
      requestForegroundPermissionsAsync: answers(GRANTED),
      hasServicesEnabledAsync: answers(true),
      getLastKnownPositionAsync: inBackground(current),
      getCurrentPositionAsync: inBackground(current),
      watchPositionImplAsync: inBackground((id: number) => void positionWatches.add(id)),
      removeWatchAsync: inBackground((id: number) => void positionWatches.delete(id)),
    },
  };
}

function backgroundTasks({ device: { backgroundTasks: tasks }, onTaskFinished }: Native): Fakes {
  return {
    ExpoBackgroundTask: {
      getStatusAsync: answers(AVAILABLE),
      registerTaskAsync: inBackground((name: string) => void tasks.add(name)),
      unregisterTaskAsync: inBackground((name: string) => void tasks.delete(name)),
    },
    ExpoTaskManager: {
      EVENT_NAME: TASK_EVENT,
      isTaskRegisteredAsync: inBackground((name: string) => tasks.has(name)),
      notifyTaskFinishedAsync: inBackground((_name: string, { result }: { result: unknown }) => onTaskFinished(result)),
    },
  };
}

function notifications({ device }: Native): Fakes {
  return {
    ExpoBackgroundNotificationTasksModule: {},
    ExpoBadgeModule: { setBadgeCountAsync: answers(true) },
    ExpoNotificationCategoriesModule: {},
    ExpoNotificationChannelGroupManager: {},
    ExpoNotificationChannelManager: { setNotificationChannelAsync: answers(null) },
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: answers(GRANTED),
      requestPermissionsAsync: answers(GRANTED),
    },
    ExpoNotificationPresenter: { dismissAllNotificationsAsync: answers(null) },
    ExpoNotificationScheduler: {
      scheduleNotificationAsync: inBackground(
        (id: string, { title, body, data }: Notice & { data?: object }, trigger: { timestamp?: number }) => {
          if (trigger.timestamp !== undefined) device.scheduled.set(id, { title, body, data, at: trigger.timestamp });
          else device.notices.push({ title, body });
          return id;
        },
      ),
      getAllScheduledNotificationsAsync: inBackground(() =>
        [...device.scheduled].map(([identifier, { at, ...content }]) => ({
          identifier,
          content,
          trigger: { type: 'date', value: at },
        })),
      ),
      cancelScheduledNotificationAsync: inBackground((id: string) => void device.scheduled.delete(id)),
    },
    ExpoNotificationsEmitter: {
      getLastNotificationResponse() {
        const content = device.scheduled.get(device.tapped ?? '');
        return content ? { notification: { request: { identifier: device.tapped, content, trigger: null } } } : null;
      },
      clearLastNotificationResponse: () => void (device.tapped = null),
    },
    ExpoNotificationsHandlerModule: {},
    ExpoPushTokenManager: {},
    ExpoTopicSubscriptionModule: {},
    NotificationsServerRegistrationModule: { getRegistrationInfoAsync: answers(null) },
  };
}
