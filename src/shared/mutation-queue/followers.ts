import type { Statements } from '@/platform/database/types';
import type { OwnPhoto } from '@/shared/versi/eviden-rekan';

import type { MutationQueueRow } from './row';

export type EditedRecord = Pick<MutationQueueRow, 'id' | 'resource_id' | 'user_id' | 'created_at'>;

/** What is queued beside the outbox and waits for its changes: the photos. */
export interface OutboxFollowers {
  /** Stores the server's ids of a record's parts, by the ids from this phone. When it fails, the change goes again. */
  resolveChildIds(resourceId: string, ids: Readonly<Record<string, string>>): Promise<unknown>;
  /** Ends the waits for these records, after the server has accepted or refused a change of each. */
  release(resourceIds: readonly string[]): Promise<void>;
  /** Whether anything came with this change, or leaves with it. */
  has(tx: Statements, mutationId: string): Promise<boolean>;
  /** Deletes what came with this change, or only its photos of these groups. */
  drop(tx: Statements, mutationId: string, groups?: readonly string[]): Promise<void>;
  /**
   * Whether something of the record is being sent right now. An edit waits for its end, because it would be applied first,
   * and the photo would then land in the edited lists. It wakes the outbox afterwards.
   */
  isSending(resourceId: string): boolean;
  /** The photos that this phone sends or has sent, and that an edit may have taken out of its record. */
  photosOfAuthor(edit: EditedRecord): Promise<OwnPhoto[]>;
  /** The photos that an edit takes out by their addresses, which the phone doesn't know, each with the edit's field for it. */
  toBeDeleted(mutationId: string): Promise<readonly { medan: string; hash: string }[]>;
  /** Called after each batch, however it ended. */
  wake(): void;
}

let followers: OutboxFollowers | null = null;

/** Registered from above, because the photo queue reads the outbox and the two must not import each other. */
export function setOutboxFollowers(registered: OutboxFollowers): void {
  followers = registered;
}

export const outboxFollowers = () => followers;
