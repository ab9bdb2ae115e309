import { alihNilai, lepasNilai } from '@/shared/dashboard/saring';

import { cocokDimensi, collectOptions, type LayerDimension, type LayerFilter, type LayerFilterOption } from './model';

type Dimensi = readonly LayerDimension[];

/** What a dialog narrows: a layer's items, by these dimensions from the first to the last. */
export interface Saringan {
  items: readonly object[];
  dimensions: Dimensi;
}

function persempit(items: readonly object[], dimensi: LayerDimension, filter: LayerFilter): readonly object[] {
  const terpilih = filter[dimensi.key] ?? [];
  return terpilih.length > 0 ? items.filter((item) => cocokDimensi(dimensi, item, terpilih)) : items;
}

const opsiSatu = (items: readonly object[], dimensi: LayerDimension) =>
  collectOptions(items, [dimensi])[dimensi.key] ?? [];

/** What each dimension offers under the choices above it. */
export function opsiKaskade({ items, dimensions }: Saringan, filter: LayerFilter): Record<string, LayerFilterOption[]> {
  let sisa = items;
  const opsi: Record<string, LayerFilterOption[]> = {};
  for (const dimensi of dimensions) {
    opsi[dimensi.key] = opsiSatu(sisa, dimensi);
    sisa = persempit(sisa, dimensi, filter);
  }
  return opsi;
}

/** Drops the choices below a dimension that no item has any more. */
function pruneBelow({ items, dimensions }: Saringan, filter: LayerFilter, key: string): LayerFilter {
  let sisa = items;
  let hasil = filter;
  let diBawah = false;
  for (const dimensi of dimensions) {
    const terpilih = hasil[dimensi.key] ?? [];
    if (diBawah && terpilih.length > 0) {
      const ada = new Set(opsiSatu(sisa, dimensi).flatMap(({ value, count }) => (count > 0 ? [value] : [])));
      hasil = terpilih
        .filter((nilai) => !ada.has(nilai))
        .reduce((kini, nilai) => lepasNilai(kini, dimensi.key, nilai), hasil);
    }
    sisa = persempit(sisa, dimensi, hasil);
    diBawah ||= dimensi.key === key;
  }
  return hasil;
}

/** Chooses a value or takes it back. */
export const alihKaskade = (saringan: Saringan, filter: LayerFilter, key: string, nilai: string): LayerFilter =>
  pruneBelow(saringan, alihNilai(filter, key, nilai), key);

/** Takes back all choices of a dimension. */
export const lepasKaskade = (saringan: Saringan, filter: LayerFilter, key: string): LayerFilter =>
  pruneBelow(saringan, lepasNilai(filter, key), key);
