import { isDevice } from 'expo-device';
import {
  addNotificationResponseReceivedListener,
  AndroidImportance,
  cancelScheduledNotificationAsync,
  clearLastNotificationResponse,
  dismissAllNotificationsAsync,
  getAllScheduledNotificationsAsync,
  getExpoPushTokenAsync,
  getLastNotificationResponse,
  getPermissionsAsync,
  type Notification,
  type NotificationPermissionsStatus,
  type NotificationTrigger,
  PermissionStatus,
  requestPermissionsAsync,
  SchedulableTriggerInputTypes,
  scheduleNotificationAsync,
  setBadgeCountAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
} from 'expo-notifications';

import { keyValueStore } from '../key-value';
import { createQueue } from '../queue';
import { secureStorage } from '../secure-store';
import { DEFAULT_CHANNEL, type Notifications } from './types';

const IMPORTANCE = { default: AndroidImportance.DEFAULT, high: AndroidImportance.HIGH };

/** `granted` stays true when the user has switched the app's notices off in the phone's settings. */
const allows = ({ status }: NotificationPermissionsStatus) => status === PermissionStatus.GRANTED;

const isPush = (trigger: NotificationTrigger) => trigger !== null && 'type' in trigger && trigger.type === 'push';

/** The badge that was set last, also by an earlier run of the app. Some phones' icons show none. */
const BADGE_KEY = 'dorirur.notifikasi.lencana';
const inTurn = createQueue();

/**
 * Android takes the badge away together with all of the app's notices. Whoever opened the app from one reminder would never see
 * the others, so a badge that is gone already is left alone.
 */
async function setBadge(count: number): Promise<void> {
  if (count === 0 && (await keyValueStore.get(BADGE_KEY).catch(() => null)) === '0') return;
  const isShown = await setBadgeCountAsync(count);
  await keyValueStore.set(BADGE_KEY, isShown ? String(count) : '0');
}

/** The server's notices that were tapped last, also in earlier runs of the app, one a line. */
const TAPPED_KEY = 'dorirur.notifikasi.diketuk';

/**
 * When Android restores an app that it has ended, it hands over again the server's notice that had once opened it. One that
 * takes the place of an earlier notice has the same name, so its time counts too.
 */
function isTapOfBefore({ request, date }: Notification): boolean {
  const notice = `${request.identifier} ${date}`;
  try {
    const tapped = secureStorage.getSync(TAPPED_KEY)?.split('\n') ?? [];
    if (tapped.includes(notice)) return true;
    secureStorage.setSync(TAPPED_KEY, [notice, ...tapped].slice(0, 20).join('\n'));
  } catch {
    // A screen that opens a second time is better than a tap without effect.
  }
  return false;
}

export const notifications: Notifications = {
  canReceivePush: isDevice,
  isAllowed: async () => allows(await getPermissionsAsync()),
  // To ask takes the app out of the foreground for a moment, even when there is nothing left to answer.
  askPermission: async () => (await notifications.isAllowed()) || allows(await requestPermissionsAsync()),

  async setChannel({ id, importance, ...channel }) {
    await setNotificationChannelAsync(id, { ...channel, importance: IMPORTANCE[importance] });
  },

  getPushToken: async (projectId) => (await getExpoPushTokenAsync({ projectId })).data,

  async post(notice) {
    // Without a channel, Android would list the notice under "Miscellaneous".
    await scheduleNotificationAsync({
      content: { ...notice, sound: false },
      trigger: { channelId: DEFAULT_CHANNEL },
    });
  },

  canSchedule: true,
  async schedule({ id, at, ...notice }) {
    await scheduleNotificationAsync({
      identifier: id,
      content: { ...notice, sound: false },
      trigger: { type: SchedulableTriggerInputTypes.DATE, date: at, channelId: DEFAULT_CHANNEL },
    });
  },
  scheduledIds: async () => (await getAllScheduledNotificationsAsync()).map(({ identifier }) => identifier),
  cancelScheduled: (id) => cancelScheduledNotificationAsync(id),

  setBadge: (count) => inTurn(() => setBadge(count)),
  dismissShown: () => dismissAllNotificationsAsync(),

  onTap(listener) {
    // The library keeps the last tap and tells of it too; during the start both may reach us.
    const takeTap = () => {
      const response = getLastNotificationResponse();
      if (!response) return;
      clearLastNotificationResponse();
      const { content, identifier, trigger } = response.notification.request;
      if (isPush(trigger) && isTapOfBefore(response.notification)) return;
      listener(content.data ?? {}, identifier);
    };
    const subscription = addNotificationResponseReceivedListener(takeTap);
    takeTap();
    return () => subscription.remove();
  },

  setForegroundRule(rule) {
    setNotificationHandler({
      handleNotification({ request }) {
        const asBanner = rule({ fromServer: isPush(request.trigger) }) === 'banner';
        return Promise.resolve({
          shouldShowBanner: asBanner,
          shouldPlaySound: asBanner,
          shouldShowList: true,
          shouldSetBadge: false,
        });
      },
    });
  },
};
