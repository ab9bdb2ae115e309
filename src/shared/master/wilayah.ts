import { useMemo } from 'react';

import { useMasterPenyulang, useMasterUnit } from './data';
import { type BarisDengan, barisSama, isiDaftar, opsiKolom, type Pilihan } from './saring';

export interface WilayahCascadeOptions {
  up3Options: readonly string[];
  ulpOptions: readonly string[];
  penyulangOptions: readonly string[];
  zonaOptions: readonly string[];
  segmenOptions: readonly string[];
}

type Tingkat = 'up3' | 'ulp' | 'subUlp' | 'penyulang' | 'zona' | 'segmen';
type Dipilih<Atasan extends Tingkat> = { readonly [tingkat in Atasan]?: Pilihan };

/** What can be chosen under these choices. Unlike in a search, an empty one only matches rows without that level. */
function opsiDalam(
  baris: readonly BarisDengan<Tingkat>[],
  tingkat: Tingkat,
  atasan: Dipilih<Tingkat>,
): readonly string[] {
  const pilihan = Object.entries(atasan) as [Tingkat, Pilihan][];
  return opsiKolom(
    pilihan.reduce((sisa, [kolom, nilai]) => barisSama(sisa, kolom, nilai), baris),
    tingkat,
  );
}

const KOSONG: readonly string[] = [];

/**
 * The options of each level of the network under the levels above it; none before the one above is chosen. Where the zone
 * may stay empty (`zonaBebas`), the segments of the whole feeder can be chosen without one.
 */
export function useWilayahCascade(
  dipilih: Dipilih<'up3' | 'ulp' | 'penyulang' | 'zona'>,
  { zonaBebas = false } = {},
): WilayahCascadeOptions {
  const { up3, ulp, penyulang, zona } = dipilih;
  const baris = isiDaftar(useMasterPenyulang().data?.penyulang);

  const up3Options = opsiKolom(baris, 'up3');
  const ulpOptions = up3 ? opsiDalam(baris, 'ulp', { up3 }) : KOSONG;
  const penyulangOptions = ulp ? opsiDalam(baris, 'penyulang', { up3, ulp }) : KOSONG;
  const zonaOptions = penyulang ? opsiDalam(baris, 'zona', { up3, ulp, penyulang }) : KOSONG;
  const sampaiPenyulang = { up3, ulp, penyulang };
  const segmenOptions = zona
    ? opsiDalam(baris, 'segmen', { ...sampaiPenyulang, zona })
    : zonaBebas && penyulang
      ? opsiDalam(baris, 'segmen', sampaiPenyulang)
      : KOSONG;

  return useMemo(
    () => ({ up3Options, ulpOptions, penyulangOptions, zonaOptions, segmenOptions }),
    [up3Options, ulpOptions, penyulangOptions, zonaOptions, segmenOptions],
  );
}

export function useSubUlpOptions({ up3, ulp }: Dipilih<'up3' | 'ulp'>): readonly string[] {
  const baris = isiDaftar(useMasterUnit().data?.unit);
  return up3 && ulp ? opsiDalam(baris, 'subUlp', { up3, ulp }) : KOSONG;
}
