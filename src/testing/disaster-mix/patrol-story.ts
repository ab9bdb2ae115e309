import type { MutationStatus } from '@/shared/mutation-queue/row';

import type { SaveNews } from './told';

/** A patrol's result as its officer knows it. Photos are named by their hash, and those of a list are sorted. */
export interface Content {
  note: string;
  photo: string;
  evidence: string[];
  /** The photos of its measurements. */
  measured: string[];
}

/** Null before it was saved, or when it was removed. */
export type Known = Content | null;

/** What one officer's phone holds when the app starts: after a kill, both sides must tell the same. */
export interface PhoneView {
  username: string;
  running: string[];
  results: string[];
  /** Results that wait for the server, but whose photo is gone from the phone. */
  withoutPhoto: string[];
  /** The outbox, in its order. */
  rows: { type: string; resourceId: string; status: MutationStatus }[];
}

export type ResultNews = SaveNews<Content>;

/** Changes of cancelled patrols, which wait until somebody restores these. */
export interface LeftBehind {
  cancelled: string[];
}

export type PatrolNews = ResultNews | { phone: PhoneView } | LeftBehind;
