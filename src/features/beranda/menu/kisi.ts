import type { Ikon } from '@/shared/ui/ikon';

/** What one tile or row of a menu shows. */
export interface ItemKisi {
  key: string;
  Icon: Ikon;
  title: string;
  /** A tile shows it instead of the title. */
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

/**
 * Disables the entries that have no screen yet, and moves them to a last section of their own. In their usual places
 * they would fill the sheet, and push everything that works out of sight.
 */
export function pisahkanYangBelumAda(menu: readonly BagianMenu[], ada: (item: ItemKisi) => boolean): BagianMenu[] {
  const belumAda = menu.flatMap(({ items }) => items.filter((item) => !ada(item)));
  const segera = { judul: 'Segera hadir', items: belumAda.map((item) => ({ ...item, disabled: true })) };
  return [...saringMenu(menu, ada), ...(belumAda.length > 0 ? [segera] : [])];
}

/** Maps the key of an entry to the address of its screen. */
export type TabelRute = Readonly<Partial<Record<string, string>>>;
