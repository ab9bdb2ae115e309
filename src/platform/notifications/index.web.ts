import type { Notifications, TapListener } from './types';

const tapListeners = new Set<TapListener>();

const notAvailable = () => Promise.reject(new Error('Tidak tersedia di browser.'));

/** Notices live as long as their page, so no tap ever starts the app. */
export const notifications: Notifications = {
  canReceivePush: false,
  setChannel: notAvailable,
  getPushToken: notAvailable,

  isAllowed: () => Promise.resolve('Notification' in window && Notification.permission === 'granted'),
  askPermission: async () => 'Notification' in window && (await Notification.requestPermission()) === 'granted',

  post: ({ title, body, data }) =>
    new Promise((resolve, reject) => {
      const notice = new Notification(title, { body, silent: true });
      notice.onshow = () => resolve();
      notice.onerror = () => reject(new Error('Browser tidak menampilkan notifikasi.'));
      notice.onclick = () => {
        window.focus();
        tapListeners.forEach((listener) => listener(data, ''));
      };
    }),

  canSchedule: false,
  schedule: notAvailable,
  scheduledIds: () => Promise.resolve([]),
  cancelScheduled: () => Promise.resolve(),

  /** A page has no list of its notices, and the browser closes them with it. */
  dismissShown: () => Promise.resolve(),
  setBadge: (count) => ('setAppBadge' in navigator ? navigator.setAppBadge(count) : notAvailable()),

  onTap(listener) {
    tapListeners.add(listener);
    return () => tapListeners.delete(listener);
  },

  /** A browser shows every notice in its own way. */
  setForegroundRule() {},
};
