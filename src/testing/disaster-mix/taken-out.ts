/** Somebody saves a record, in which he has seen the photos of everybody on this phone. */
export interface PhotoNews {
  savedPhotosOf: string;
  /** Their hashes, as the record is to have them. */
  kept: string[];
  /** Those of other users that were still to be sent, and that he has taken out. */
  takenOut: string[];
  /** The same of his own. */
  letGo: string[];
}

/** The photos that somebody else has taken out before they were sent. Only their authors may let them go. */
export class TakenOut {
  private readonly byRecord = new Map<string, string[]>();
  /** Those that their authors have let go themselves. They may still be on the phone when somebody else saves the record. */
  private readonly letGo = new Set<string>();
  /** Also those that nobody misses any more. Each has its record. */
  readonly ever = new Map<string, string>();

  hear(news: readonly PhotoNews[]): void {
    for (const { savedPhotosOf: id, kept, takenOut, letGo } of news) {
      // A save that has failed lets nothing go: its author then saves the photo once more.
      for (const hash of kept) this.letGo.delete(hash);
      for (const hash of letGo) this.letGo.add(hash);
      const broughtBack = (this.byRecord.get(id) ?? []).filter((hash) => kept.includes(hash));
      this.byRecord.set(id, [...broughtBack, ...takenOut]);
      for (const hash of takenOut) this.ever.set(hash, id);
    }
  }

  /** Each with its record. */
  photos(): [hash: string, id: string][] {
    const missed = (hashes: readonly string[]) => hashes.filter((hash) => !this.letGo.has(hash));
    return [...this.byRecord].flatMap(([id, hashes]) => missed(hashes).map((hash): [string, string] => [hash, id]));
  }
}
