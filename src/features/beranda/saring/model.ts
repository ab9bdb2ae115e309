import { isPlainObject, parseJson } from '@/shared/util/json';
import { daftarTeks } from '@/shared/util/nilai';
import { kataBesar } from '@/shared/util/teks';
import { urutkan } from '@/shared/util/urutan';

/** One thing by which a layer can be narrowed. Its items are records of any kind, whose members nobody has checked. */
export interface LayerDimension {
  /** The key under which the chosen values are stored. */
  key: string;
  label: string;
  get: (item: object) => string | null;
  /** Instead of `get`, for a dimension in which one item has several values. */
  getAll?: (item: object) => readonly (string | null)[];
  /** Its values name units or parts of the network, which the office may rename. */
  tempat?: true;
  /** The only values that are offered, in this order, whatever the items have. */
  fixed?: readonly Omit<LayerFilterOption, 'count'>[];
  /** Instead of the language's order of the labels. */
  sort?: (a: LayerFilterOption, b: LayerFilterOption) => number;
}

export interface LayerFilterOption {
  /** In capitals. */
  value: string;
  /** The value as the first item writes it. */
  label: string;
  color?: string;
  /** How many items have it. */
  count: number;
}

/** The chosen values of one layer by dimension, in capitals. No list is empty. */
export type LayerFilter = Readonly<Record<string, readonly string[]>>;

/** The filters by layer. A layer that isn't narrowed has no entry. */
export type LayerFilters = Readonly<Record<string, LayerFilter>>;

export type DimensiLayer = Readonly<Record<string, readonly LayerDimension[]>>;

export const norm = (nilai: string | null | undefined): string => kataBesar((nilai ?? '').trim());

/** The values that an item has in a dimension, each once, as the item writes them. */
export function dimValues({ get, getAll }: LayerDimension, item: object): string[] {
  if (!getAll) {
    const nilai = get(item)?.trim();
    return nilai ? [nilai] : [];
  }
  const perKunci = new Map<string, string>();
  for (const mentah of getAll(item)) {
    const nilai = mentah?.trim();
    if (nilai && !perKunci.has(kataBesar(nilai))) perKunci.set(kataBesar(nilai), nilai);
  }
  return [...perKunci.values()];
}

/** Whether an item has one of the chosen values of a dimension. */
export function cocokDimensi(dimensi: LayerDimension, item: object, terpilih: readonly string[]): boolean {
  return dimValues(dimensi, item).some((nilai) => terpilih.includes(kataBesar(nilai)));
}

const dipilih = (filter: LayerFilter | undefined, { key }: LayerDimension) => filter?.[key] ?? [];

/** Whether an item has one of the chosen values in every dimension. */
export function passesLayerFilter(
  item: object,
  filter: LayerFilter | undefined,
  dimensions: readonly LayerDimension[],
): boolean {
  return dimensions.every((dimensi) => {
    const terpilih = dipilih(filter, dimensi);
    return terpilih.length === 0 || cocokDimensi(dimensi, item, terpilih);
  });
}

/** The items that a layer's filter lets through: the list itself when the filter has nothing to say. */
export function saringLayer<T extends object>(
  items: readonly T[],
  filter: LayerFilter | undefined,
  dimensions: readonly LayerDimension[] = [],
): readonly T[] {
  const aktif = dimensions.filter((dimensi) => dipilih(filter, dimensi).length > 0);
  return aktif.length === 0 ? items : items.filter((item) => passesLayerFilter(item, filter, aktif));
}

/**
 * The same for a layer of the whole register. A place that nothing known lies in narrows nothing: the office has renamed it, or
 * somebody of another unit has chosen it on this phone, and the map would just be empty.
 */
export function saringRegister<T extends object>(
  items: readonly T[],
  filter: LayerFilter | undefined,
  dimensions: readonly LayerDimension[] = [],
  lainnya: readonly object[] = [],
): readonly T[] {
  const berlaku = dimensions.filter((dimensi) => {
    const terpilih = dipilih(filter, dimensi);
    if (!dimensi.tempat || terpilih.length === 0) return true;
    const disana = (item: object) => cocokDimensi(dimensi, item, terpilih);
    return items.some(disana) || lainnya.some(disana);
  });
  return saringLayer(items, filter, berlaku);
}

/** The same for reports. A place may just have none, so it takes the register to tell that there is no such place. */
export const saringLaporan = <T extends object>(
  items: readonly T[],
  filter: LayerFilter | undefined,
  dimensions: readonly LayerDimension[] | undefined,
  register: readonly object[],
): readonly T[] => (register.length > 0 ? saringRegister : saringLayer)(items, filter, dimensions, register);

function opsiDimensi(items: readonly object[], dimensi: LayerDimension): LayerFilterOption[] {
  const perNilai = new Map<string, LayerFilterOption>();
  for (const item of items) {
    for (const label of dimValues(dimensi, item)) {
      const value = kataBesar(label);
      const ada = perNilai.get(value);
      if (ada) ada.count += 1;
      else perNilai.set(value, { value, label, count: 1 });
    }
  }
  if (dimensi.fixed) return dimensi.fixed.map((opsi) => ({ ...opsi, count: perNilai.get(opsi.value)?.count ?? 0 }));
  const opsi = [...perNilai.values()];
  return dimensi.sort ? opsi.sort(dimensi.sort) : urutkan(opsi, ['label']);
}

/** What each dimension offers for these items. */
export function collectOptions(
  items: readonly object[],
  dimensions: readonly LayerDimension[],
): Record<string, LayerFilterOption[]> {
  return Object.fromEntries(dimensions.map((dimensi) => [dimensi.key, opsiDimensi(items, dimensi)]));
}

export function countActiveFilter(filter: LayerFilter | null | undefined): number {
  return Object.values(filter ?? {}).filter((nilai) => Array.isArray(nilai) && nilai.length > 0).length;
}

/** The filters with a new one for this layer, or without its entry when the new one narrows nothing. */
export function gantiFilter(filters: LayerFilters, layer: string, filter: LayerFilter): LayerFilters {
  const { [layer]: _lama, ...lain } = filters;
  return countActiveFilter(filter) > 0 ? { ...lain, [layer]: filter } : lain;
}

function bacaFilter(isi: unknown, dimensions: readonly LayerDimension[]): LayerFilter {
  if (!isPlainObject(isi)) return {};
  const terbaca = dimensions.map(({ key }) => [key, daftarTeks(isi[key]).map(norm)] as const);
  return Object.fromEntries(terbaca.filter(([, nilai]) => nilai.length > 0));
}

/** Reads stored filters. Whatever a layer of this table doesn't have is dropped, so this never fails. */
export function bacaFilters(tersimpan: string | null | undefined, tabel: DimensiLayer): LayerFilters {
  const isi = parseJson(tersimpan ?? '');
  if (!isPlainObject(isi)) return {};
  const terbaca = Object.entries(tabel).map(([layer, dimensi]) => [layer, bacaFilter(isi[layer], dimensi)] as const);
  return Object.fromEntries(terbaca.filter(([, filter]) => countActiveFilter(filter) > 0));
}
