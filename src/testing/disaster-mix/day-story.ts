import type { GarduIsian } from '@/features/inspeksi-gardu/form/isian';

import type { Life } from './life';
import type { PhotoNews } from './taken-out';
import type { SaveNews } from './told';

/** A report, finding, outage, inspection or patrol's point as its officer knows it. Photos are their hashes, sorted. */
export interface Content {
  note: string;
  photos: string[];
}

/** What a life has to know of the earlier ones and of the server. */
export interface DayMemories extends Pick<Life, 'ownPictures'> {
  outages: string[];
  /** Of this life alone, so that its inspector changes only his own. */
  findings: string[];
  /** Those that the server has already, on which the team lead decides. */
  earlierFindings: string[];
  /** On the maintenance of substations. */
  reports: string[];
  /** On trees and lines, by their module. */
  networkReports: Readonly<Record<string, string[]>>;
  gardu: GarduIsian;
  kategoriId: string;
  /** The server's time in the last life. The phone may have been off for weeks before it. */
  ending: number;
  /** Only a new phone has it: the time on the old one. */
  clock?: number;
}

/** By the screen's name, and for a record by that and its id. */
export type Seen = Record<string, unknown>;

export type DayNews =
  | SaveNews<Content>
  | PhotoNews
  | { username: string; seen: Seen }
  | { clock: number; refused: string[] }
  /** Somebody has a refused change of this record sent again, or throws it away. */
  | { repaired: string }
  | { did: string }
  | { wrong: string };
