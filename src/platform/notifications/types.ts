/** The data of a notification. One from a server can hold anything, so check it. */
export type NoticeData = Record<string, unknown>;

export interface Notice {
  title: string;
  body: string;
  data: NoticeData;
}

/** A notice that the phone shows later, also while the app isn't running. */
export interface ScheduledNotice extends Notice {
  /** Another one with the same id replaces it. */
  id: string;
  /** Epoch milliseconds. */
  at: number;
}

/** The channel of the app's own notices, and of a server's that name none (app.json). */
export const DEFAULT_CHANNEL = 'default';

/** `id` is the one that a scheduled notice was given. Other notices have one of the phone's own, or none. */
export type TapListener = (data: NoticeData, id: string) => void;

/** A group of notices that the user can adjust or silence in the phone's settings. */
export interface Channel {
  id: string;
  name: string;
  importance: 'default' | 'high';
  /** Milliseconds, by turns of pause and vibration. */
  vibrationPattern?: number[];
}

/** As a banner with sound, or silently in the list of notices. */
export type Presentation = 'banner' | 'list';

export interface Notifications {
  /** Whether a server can reach this device: not in a browser or an emulator. */
  canReceivePush: boolean;
  isAllowed(): Promise<boolean>;
  /** Asks the user, unless they have allowed it already or the phone lets the app ask no more. */
  askPermission(): Promise<boolean>;
  /** Creates the channel or renames it. */
  setChannel(channel: Channel): Promise<void>;
  /** The address under which the push service of this project reaches the app. */
  getPushToken(projectId: string): Promise<string>;
  /** Shows a notice now, without sound. */
  post(notice: Notice): Promise<void>;
  /** Whether the phone can show notices at a later time: not in a browser, where the next three do nothing or reject. */
  canSchedule: boolean;
  /** Has a notice shown at its time, once and without sound. */
  schedule(notice: ScheduledNotice): Promise<void>;
  /** The ids of the notices that are still to come. */
  scheduledIds(): Promise<string[]>;
  cancelScheduled(id: string): Promise<void>;
  /** The number on the app's icon; 0 takes it away. Where icons have no badges, it does nothing or rejects. */
  setBadge(count: number): Promise<void>;
  /** Takes all notices of the app out of the phone's list of notices. */
  dismissShown(): Promise<void>;
  /**
   * Tells of each tap on a notice, once. A tap that nobody has been told of yet, such as the one that started the app,
   * is told during this call. Returns the function that ends it.
   */
  onTap(listener: TapListener): () => void;
  /** Decides how a notice is shown that arrives while the app is in the foreground. */
  setForegroundRule(rule: (notice: { fromServer: boolean }) => Presentation): void;
}
