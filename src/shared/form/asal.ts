/** What a form tells the function that stores it, beside its values. */
export interface Asal {
  /** Of the edited record, or of the new one. A new one's is made when the form opens and is kept in its draft. */
  id: string;
  /** The stored draft that the form came from or was saved to. */
  draftId: string | null;
  /** Tells the user which step is running. */
  progres(teks: string): void;
}
