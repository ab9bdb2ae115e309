import { type Role } from '../../accounts/roles';
import { createHook } from '../../core/hook';
import { type State } from '../../core/state';

/** A kind of record that the search finds. */
export interface JenisCari {
  /** The app's name for it, by which it knows the screen. */
  jenis: string;
  /** Stands above the hits. */
  label: string;
  rekaman: (state: State) => Iterable<object>;
  /** The roles of the records' own path; everybody when left out. */
  pembaca?: readonly Role[];
  /** The members that are searched. The first is a hit's title, and the next ones stand under it. */
  medan: readonly string[];
  /** Members that the app needs besides the id. */
  kirim?: readonly string[];
}

/** A feature adds its kinds of records here, and the app's home finds them. */
export const jenisCari = createHook<JenisCari>();
