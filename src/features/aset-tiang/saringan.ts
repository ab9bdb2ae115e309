import { useMemo, useState } from 'react';

import { useDebouncedValue } from '@/shared/util/use-debounced-value';

import type { SaringanTiang } from './api';

type Pilihan = Required<Omit<SaringanTiang, 'q'>>;

const TANPA_PILIHAN: Pilihan = { kategori: '', ulp: '', status: '' };
const JEDA_CARI_MS = 300;

/** What both tabs of the register are narrowed by. */
export interface SaringanLayar {
  saringan: Required<SaringanTiang>;
  /** How many of category, unit and quality are chosen. */
  activeFilters: number;
  /** The text in the search box, which is applied after a pause in typing. */
  cari: string;
  setCari(this: void, teks: string): void;
  lepasCari(this: void): void;
  ubah(this: void, ubahan: Partial<Pilihan>): void;
  /** Chooses a value, or takes it back when it is the chosen one. */
  alih<Nama extends keyof Pilihan>(this: void, nama: Nama, nilai: Pilihan[Nama]): void;
  /** Takes back all but the search. */
  reset(this: void): void;
}

export function useSaringanTiang(): SaringanLayar {
  const [pilihan, setPilihan] = useState(TANPA_PILIHAN);
  const [cari, setCari] = useState('');
  const dicari = cari.trim();
  // An emptied search holds at once.
  const q = useDebouncedValue(dicari, dicari ? JEDA_CARI_MS : 0);

  return useMemo(
    () => ({
      saringan: { ...pilihan, q },
      activeFilters: Object.values(pilihan).filter(Boolean).length,
      cari,
      setCari,
      lepasCari: () => setCari(''),
      ubah: (ubahan) => setPilihan((lama) => ({ ...lama, ...ubahan })),
      alih: (nama, nilai) => setPilihan((lama) => ({ ...lama, [nama]: lama[nama] === nilai ? '' : nilai })),
      reset: () => setPilihan(TANPA_PILIHAN),
    }),
    [pilihan, cari, q],
  );
}
