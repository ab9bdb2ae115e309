import { useMemo, useState } from 'react';

import { ingat } from '@/shared/util/ingat';

import {
  alihNilai,
  chipSaring,
  jumlahAktif,
  lepasNilai,
  pangkasSaring,
  pilihDariPindai,
  pindaiSaring,
  type ChipSaring,
  type DimensiSaring,
  type PilihanSaring,
} from './saring';

export interface SaringDasbor<T> {
  aktif: PilihanSaring;
  /** The records that pass every dimension. */
  dasar: readonly T[];
  /** Those of them that also pass the extra test. */
  tersaring: readonly T[];
  /** Like `tersaring`, with these dimensions set aside: what a dimension's own table or chart is drawn from. */
  kecuali: (key: string | readonly string[]) => readonly T[];
  alih: (key: string, nilai: string, opsi?: { tunggal?: boolean }) => void;
  lepas: (key: string, nilai?: string | null) => void;
  lepasSemua: () => void;
  pilihan: (key: string) => readonly string[];
  chip: readonly ChipSaring[];
  /** The number of selected values. */
  jumlah: number;
}

const TANPA_PILIHAN: readonly string[] = [];

/** The filter of a dashboard. Keep `rows`, `dimensi` and `ekstra` stable: each new one scans all records again. */
export function useSaringDasbor<T>(
  rows: readonly T[],
  dimensi: readonly DimensiSaring<T>[],
  ekstra?: (row: T) => boolean,
): SaringDasbor<T> {
  const [dipilih, setDipilih] = useState<PilihanSaring>({});
  const aktif = useMemo(() => pangkasSaring(rows, dimensi, dipilih), [rows, dimensi, dipilih]);
  // A dropped value stays dropped when its records come back.
  if (aktif !== dipilih) setDipilih(aktif);

  const ubah = useMemo<Pick<SaringDasbor<T>, 'alih' | 'lepas' | 'lepasSemua'>>(
    () => ({
      alih: (key, nilai, opsi) => setDipilih((kini) => alihNilai(kini, key, nilai, opsi)),
      lepas: (key, nilai) => setDipilih((kini) => lepasNilai(kini, key, nilai)),
      lepasSemua: () => setDipilih({}),
    }),
    [],
  );

  const pindai = useMemo(() => pindaiSaring(rows, dimensi, aktif), [rows, dimensi, aktif]);
  const dasar = useMemo(() => pilihDariPindai(rows, pindai), [rows, pindai]);

  return useMemo(() => {
    const denganEkstra = (lolos: readonly T[]) => (ekstra ? lolos.filter(ekstra) : lolos);
    const tersaring = denganEkstra(dasar);
    const tanpa = ingat((kunci: string) => denganEkstra(pilihDariPindai(rows, pindai, kunci.split('|'))));
    return {
      ...ubah,
      aktif,
      dasar,
      tersaring,
      kecuali: (key) => {
        // Setting aside a dimension without a selection changes nothing.
        const kunci = [key].flat().filter((satu) => aktif[satu]);
        return kunci.length > 0 ? tanpa(kunci.join('|')) : tersaring;
      },
      pilihan: (key) => aktif[key] ?? TANPA_PILIHAN,
      chip: chipSaring(dimensi, aktif),
      jumlah: jumlahAktif(aktif),
    };
  }, [rows, dimensi, aktif, pindai, dasar, ekstra, ubah]);
}
