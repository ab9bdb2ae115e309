import { isDevice } from 'expo-device';
import {
  addNotificationResponseReceivedListener,
  AndroidImportance,
  cancelScheduledNotificationAsync,
  clearLastNotificationResponse,
  getAllScheduledNotificationsAsync,
  getExpoPushTokenAsync,
  getLastNotificationResponse,
  getPermissionsAsync,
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

import { DEFAULT_CHANNEL, type Notifications } from './types';

const IMPORTANCE = { default: AndroidImportance.DEFAULT, high: AndroidImportance.HIGH };

/** `granted` stays true when the user has switched the app's notices off in the phone's settings. */
const allows = ({ status }: NotificationPermissionsStatus) => status === PermissionStatus.GRANTED;

const isPush = (trigger: NotificationTrigger) => trigger !== null && 'type' in trigger && trigger.type === 'push';

export const notifications: Notifications = {
  canReceivePush: isDevice,
  isAllowed: async () => allows(await getPermissionsAsync()),
  askPermission: async () => allows(await requestPermissionsAsync()),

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

  setBadge: async (count) => void (await setBadgeCountAsync(count)),

  onTap(listener) {
    // The library keeps the last tap and tells of it too; during the start both may reach us.
    const takeTap = () => {
      const response = getLastNotificationResponse();
      if (!response) return;
      clearLastNotificationResponse();
      const { content, identifier } = response.notification.request;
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
