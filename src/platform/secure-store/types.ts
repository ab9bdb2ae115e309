/** Small texts under the protection of the phone's key store: readable only on this device, and only while it's unlocked. */
export interface SecureStore {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
}
