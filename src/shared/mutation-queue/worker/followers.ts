/** What is queued beside the outbox and waits for its changes: the photos. */
export interface OutboxFollowers {
  /** Stores the server's ids of a record's parts, by the ids from this phone. When it fails, the change goes again. */
  resolveChildIds(resourceId: string, ids: Readonly<Record<string, string>>): Promise<unknown>;
  /** Lets go what waited for these records, of each of which the server has accepted a change. */
  release(resourceIds: readonly string[]): Promise<void>;
  /** Called after each batch, however it ended. */
  wake(): void;
}

let followers: OutboxFollowers | null = null;

/** Registered from above, because the photo queue reads the outbox and the two must not import each other. */
export function setOutboxFollowers(registered: OutboxFollowers): void {
  followers = registered;
}

export const outboxFollowers = () => followers;
