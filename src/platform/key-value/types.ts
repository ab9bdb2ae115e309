/** The store itself writes this key when a damage of its file has cost texts. Whoever has told the user removes it. */
export const TEXTS_LOST = 'texts-lost';

/** Small texts that nobody needs to hide. They outlast the app's end, not its removal. */
export interface KeyValueStore {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
}
