/**
 * Keeps a copy of unsaved work while the app is in the background, where Android may end it without a word: for a camera,
 * the phone's gallery or a call it needs the memory. The copy also stays when Android takes the whole window away. `keep`
 * makes the copy, and returns what takes it away again, or null when there is nothing to keep. A browser keeps none, because
 * it asks before it closes a page.
 */
export type UseBackgroundCopy = (keep: () => Promise<(() => Promise<unknown>) | null>) => void;
