/** What a save tells the test. `Content` is a record as its officer knows it. */
export interface SaveNews<Content> {
  id: string;
  /**
   * A save begins, or goes on with less. A life that ends here leaves either the record from before or this one. Null removes
   * it.
   */
  saving?: Content | null;
  /** The officer was told that it is saved. */
  saved?: Content | null;
  /** The officer was told that it failed. */
  failed?: true;
}

/** What each record may be by what its officer was told. It is more than one thing after a save that a kill cut short. */
export class Told<Content> {
  readonly possible = new Map<string, (Content | null)[]>();

  hear(news: readonly SaveNews<Content>[]): void {
    const running = new Map<string, Content | null>();
    for (const { id, saving, saved, failed } of news) {
      if (saving !== undefined) running.set(id, saving);
      if (saved !== undefined) this.possible.set(id, [saved]);
      if (failed || saved !== undefined) running.delete(id);
    }
    for (const [id, saving] of running) this.possible.set(id, [...(this.possible.get(id) ?? [null]), saving]);
  }
}
