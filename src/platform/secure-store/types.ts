/** Small texts under the protection of the phone's key store: readable only on this device, and only while it's unlocked. */
export interface SecureStore {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
  /**
   * For a store that goes on failing: a phone may have lost its key, and then begins anew. A browser can't read its secrets without waiting;
   * once this or any call above has resolved, the two below work there.
   */
  open(): Promise<void>;
  /** In a browser it reads this page's copy in memory. */
  getSync(key: string): string | null;
  /** A browser stores the value later. If that fails, it is missing at the next start. */
  setSync(key: string, value: string): void;
}
