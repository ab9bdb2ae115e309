import type { Alamat } from '@/shared/ui/alamat';
import type { Ikon } from '@/shared/ui/ikon';

/** What one tile or row of a menu shows. */
export interface ItemKisi {
  key: string;
  Icon: Ikon;
  title: string;
  /** The short title that a tile shows. */
  pendek?: string;
  subtitle: string;
  color: string;
  bg: string;
  /** The entry exists, but can't be opened yet. */
  disabled?: boolean;
  /** The text of a badge, and its longer form for screen readers. */
  info?: string;
  infoLengkap?: string;
}

/** In two lines: Android would break it after the slash, and leave the "R" alone. */
export const TEMUAN_JTMR = 'Temuan\nJTM/R';

export interface BagianMenu<Item extends ItemKisi = ItemKisi> {
  judul: string;
  items: readonly Item[];
}

/** Keeps the entries that pass, and the sections that still have one. */
export function saringMenu<Item extends ItemKisi>(
  menu: readonly BagianMenu<Item>[],
  lolos: (item: Item) => boolean,
): BagianMenu<Item>[] {
  return menu
    .map(({ judul, items }) => ({ judul, items: items.filter(lolos) }))
    .filter(({ items }) => items.length > 0);
}

/** Maps the key of an entry to the address of its screen. */
export type TabelRute = Readonly<Partial<Record<string, Alamat>>>;
