import type { UbahSalinan } from '@/shared/offline/offline-cache';
import type { PlainObject } from '@/shared/util/json';

import type { DeliveryFailure } from './jenjang';
import type { NewContent } from './queue/isi-baru';
import type { MutationQueueRow } from './row';

/** What the server's record says about a change that the server hasn't taken. */
export type Ruling =
  /** Nothing: the conflict is about something else, or the server doesn't show the record. */
  | { decision: 'none' }
  /** Nothing yet: the record can't be read just now. */
  | { decision: 'unread'; failure: unknown }
  /** The record is already as the change wants it. */
  | { decision: 'done' }
  /** The change fits the newer record, with this content. */
  | { decision: 'again'; content: NewContent }
  /** Somebody else has decided otherwise. With the new content, a retry by hand is the author's own decision. */
  | { decision: 'refused'; content: NewContent; record: unknown; message?: string };

export interface ChangeContent {
  payload: PlainObject;
  /** What its author saw, as the feature has noted it. */
  seen: PlainObject;
}

/** A change as the feature reads it that makes it. */
export interface ReadChange extends ChangeContent {
  type: string;
  resourceId: string;
}

/**
 * The record no longer takes the change as its author meant it, and the server would drop that part without a word. Its author is told
 * with the message. A retry by hand sends the new content.
 */
export class ChangeCameTooLate extends Error {
  constructor(
    message: string,
    readonly content: NewContent,
  ) {
    super(message);
  }
}

/** How a change is completed from the server's record as it is sent. */
export interface Completion {
  /** The record that is read. Without it, the change's own. */
  record?: { kind: string; id: string };
  /** Returns the payload that is sent, or throws `ChangeCameTooLate`. */
  complete: (record: PlainObject) => PlainObject | Promise<PlainObject>;
  /** Whether the change goes as it is when the record can't be read. Otherwise it waits. */
  goesWithout?: (failure: unknown) => boolean;
}

/** What a feature tells the outbox about one type of its changes. */
export interface ChangeRules {
  /** Only changes whose author's view is noted are completed. Null for one that needs nothing of the record. */
  completion?: (change: ReadChange) => Completion | null;
  /** What the server's record says about a change that the server has refused. */
  judge?: (row: MutationQueueRow, error?: DeliveryFailure) => Promise<Ruling>;
  /**
   * What an accepted change makes of the offline copies of its record. Only a change without a snapshot is asked: screens don't show
   * it while it waits. The row has the payload as it was sent.
   */
  inCopies?: (row: MutationQueueRow) => UbahSalinan | Promise<UbahSalinan>;
}

/**
 * A field of a change whose parts are corrected one by one, such as the components of an inspection. A later change that names it may
 * have set other parts of it.
 */
export interface PartedField {
  name: string;
  /** Whether a later change has set some of the parts anew that this one changes. */
  isReplaced: (row: MutationQueueRow, later: MutationQueueRow) => boolean;
  /**
   * What a refused change sends once the parts that later ones have set anew are taken out, and the groups of their photos. Null when
   * that is nothing, or all of the field.
   */
  withoutReplaced: (
    row: MutationQueueRow,
    later: readonly MutationQueueRow[],
  ) => { content: NewContent; photoGroups: readonly string[] } | null;
}

type FindRules = (type: string) => Promise<ChangeRules> | undefined;
type PartedFields = Readonly<Record<string, PartedField>>;

let find: FindRules = () => undefined;
let partedFields: PartedFields = {};

/**
 * Registered from above, where the features are known. The fields, by the type of their change, are asked for within transactions, which
 * can't wait for a file to load.
 */
export function setChangeRules(registered: FindRules, fields: PartedFields = {}): void {
  find = registered;
  partedFields = fields;
}

export const partedFieldOf = (type: string): PartedField | undefined => partedFields[type];

export const rulesOf = async (type: string): Promise<ChangeRules> => (await find(type)) ?? {};
