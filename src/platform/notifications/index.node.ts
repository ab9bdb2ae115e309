import { createFaults } from '../test-faults';
import type { Channel, Notice, NoticeData, Notifications, Presentation, ScheduledNotice, TapListener } from './types';

/** The phone's side: tests set the user's answers and read what the app has done. */
export const noticeCenter = {
  allowed: false,
  /** What the user says when asked. */
  answer: true,
  timesAsked: 0,
  channels: [] as Channel[],
  shown: [] as Notice[],
  /** By id. They stay here also after their time. */
  scheduled: new Map<string, ScheduledNotice>(),
  /** Null until the app has set one. */
  badge: null as number | null,
};

/** Matched against the name of a function of the contract; after `schedule` comes the notice's id. */
export const notificationFaults = createFaults();

const tapListeners = new Set<TapListener>();
let untoldTap: Parameters<TapListener> | null = null;
let foregroundRule: Parameters<Notifications['setForegroundRule']>[0] | null = null;

export const notifications: Notifications = {
  canReceivePush: true,

  async isAllowed() {
    await notificationFaults.check('isAllowed');
    return noticeCenter.allowed;
  },
  async askPermission() {
    await notificationFaults.check('askPermission');
    if (!noticeCenter.allowed) {
      noticeCenter.timesAsked += 1;
      noticeCenter.allowed = noticeCenter.answer;
    }
    return noticeCenter.allowed;
  },
  async setChannel(channel) {
    await notificationFaults.check('setChannel');
    noticeCenter.channels.push(channel);
  },
  async getPushToken(projectId) {
    await notificationFaults.check('getPushToken');
    return `push-${projectId}`;
  },
  async post(notice) {
    await notificationFaults.check('post');
    noticeCenter.shown.push(notice);
  },
  canSchedule: true,
  async schedule(notice) {
    await notificationFaults.check(`schedule ${notice.id}`);
    noticeCenter.scheduled.set(notice.id, notice);
  },
  async scheduledIds() {
    await notificationFaults.check('scheduledIds');
    return [...noticeCenter.scheduled.keys()];
  },
  async cancelScheduled(id) {
    await notificationFaults.check('cancelScheduled');
    noticeCenter.scheduled.delete(id);
  },
  async setBadge(count) {
    await notificationFaults.check('setBadge');
    noticeCenter.badge = count;
  },
  async dismissShown() {
    await notificationFaults.check('dismissShown');
    noticeCenter.shown = [];
  },
  onTap(listener) {
    tapListeners.add(listener);
    if (untoldTap) listener(...untoldTap);
    untoldTap = null;
    return () => tapListeners.delete(listener);
  },
  setForegroundRule(rule) {
    foregroundRule = rule;
  },
};

export function tapNotice(data: NoticeData, id = ''): void {
  if (tapListeners.size === 0) untoldTap = [data, id];
  tapListeners.forEach((listener) => listener(data, id));
}

/** How the app has a notice shown that arrives while it's in the foreground. */
export const presentationOf = (notice: { fromServer: boolean }): Presentation | undefined => foregroundRule?.(notice);
