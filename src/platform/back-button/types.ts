/** The phone's own button for going back. A browser's belongs to its history. */
export interface BackButton {
  /**
   * Calls the listener at each press, the one added last first. It answers whether it took the press; one that nobody
   * takes goes on to the navigator. Returns the function that ends it.
   */
  listen(listener: () => boolean): () => void;
  /** Shows a short text of the system's own, which goes by itself. */
  toast(text: string): void;
}
