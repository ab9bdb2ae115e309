import type { MutationStatus } from '@/shared/mutation-queue/row';

/** One thing that an officer did. Its number grows with time, over all lives of the app. */
export interface Deed {
  number: number;
  username: string;
  resourceType: 'uji' | 'inspeksi_rutin' | 'inspeksi_rutin_hasil';
  resourceId: string;
  /** The record that has to exist and be open: the patrol of a result. */
  within?: string;
  /** The deed that has to be applied before: the edit of a submit. */
  after?: number;
  /** The index of the photo that came with it. */
  photo?: number;
  /** The number of that photo's picture. */
  picture?: number;
  /** The server always refuses it. */
  refused?: true;
  /** The server fails every request that holds it, until the end of the last life. */
  poison?: true;
}

/** The payload of every change. Folding edits unites their `changes`. */
export interface Payload {
  changes: Record<string, Deed>;
}

/** What a life has to know of the earlier ones. */
export interface Memories {
  /** What the officers were told is saved. */
  saved: Deed[];
}

/** What a life tells the test, as lines of JSON. */
export type News =
  | { saved: Deed }
  /** The outbox as the screens would show it. */
  | { rows: { status: MutationStatus; deeds: Deed[] }[] }
  /** What still waited when it should have been delivered long ago. */
  | { stranded: unknown[] }
  | { finished: true };

export const photoContent = ({ picture }: Deed) => `foto ${picture}`;
