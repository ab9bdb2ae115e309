import type { SaveNews } from './told';

/** A maintenance report as its officer knows it. Photos are named by their hash, and sorted. */
export interface Content {
  note: string;
  /** The amounts of the officer's work items. */
  items: Record<string, number>;
  /** The photos of the substation itself. */
  gardu: string[];
  /** The photos of each evidence row. */
  eviden: Record<string, string[]>;
}

/** Null before its creation, or when it was deleted. */
export type Known = Content | null;

/** What a life has to know of the earlier ones. */
export interface ReportMemories {
  reports: string[];
  /** Reports that the officer wanted to delete. */
  doomed: string[];
}

export interface ReportNews extends SaveNews<Content> {
  /** What the form of an edit showed. */
  opened?: Content;
  /** The photos of the substation itself that are about to be saved twice. */
  twice?: string[];
}
