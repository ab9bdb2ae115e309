import type { DraftContent } from './draft-data';

/** What a form tells the function that stores it, beside its values. */
export interface Asal {
  /** The record's id. A new record gets it when its form opens, and its draft keeps it. */
  id: string;
  /** Who opened the form. What it stores is theirs, also when they are signed out while its photos are prepared. */
  userId?: string;
  /** The stored draft that the form came from or was saved to. Of an edit, what is kept of it while it is saved. */
  draftId: string | null;
  /** The form as a draft. A new record keeps it, to be opened again if the server refuses it. */
  draft?: DraftContent;
  /** Tells the user which step is running. */
  progress(teks: string): void;
}
