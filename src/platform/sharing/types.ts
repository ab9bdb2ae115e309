/** Each is also named in app.json, without which Android says that it isn't installed. */
export type ShareTarget = 'whatsapp' | 'whatsapp-business';

export interface ShareContent {
  /** Heads the sheet, and becomes the subject of an e-mail. */
  title?: string;
  text?: string;
  /**
   * Pictures in the app's cache folder. The other app may read them after the share has returned, so remove them at the
   * next share and not before.
   */
  files?: readonly string[];
}

/**
 * "shared" says only that the other app was opened. "copied" comes from a browser without a share sheet: the text is on
 * the clipboard, and the files are among its downloads.
 */
export type ShareOutcome = 'shared' | 'cancelled' | 'copied';

/** What fails rejects. A user who backs out is no failure. */
export interface Sharing {
  isAvailable(): boolean;
  isInstalled(app: ShareTarget): Promise<boolean>;
  /** Opens the system's sheet, in which the user picks the app. */
  share(content: ShareContent): Promise<ShareOutcome>;
  /** Straight into an installed app. */
  shareWith(app: ShareTarget, content: ShareContent): Promise<ShareOutcome>;
}
