import type { TempatTujuan } from '@/features/inspeksi-rutin/aturan/tujuan';
import { urutkan } from '@/shared/util/urutan';

import type { EntriSaring } from './aturan';

const TINGKAT = ['penyulang', 'zona', 'segmen'] as const;

/** A part of the network that the search has found. */
export interface TujuanJaringan {
  kunci: string;
  tingkat: (typeof TINGKAT)[number];
  label: string;
  /** The feeder and zone that the entry is a part of. Empty for a feeder. */
  jalur: string;
  nilai: EntriSaring;
}

const MAKS_HASIL = 40;

/** The parts whose path has every word. Those with a word in their own name come first, and feeders before their parts. */
export function cariTujuanJaringan(sumber: readonly TempatTujuan[], teks: string, maks = MAKS_HASIL): TujuanJaringan[] {
  const kata = teks.trim().toUpperCase().split(/\s+/).filter(Boolean);
  if (kata.length === 0) return [];
  const ditawarkan = new Set<string>();
  const hasil: (TujuanJaringan & { urutan: number })[] = [];

  function tawarkan(jalur: readonly string[]): void {
    const ke = jalur.length - 1;
    const kunci = [TINGKAT[ke], ...jalur.map((nama) => nama.toUpperCase())].join('|');
    if (ditawarkan.has(kunci)) return;
    ditawarkan.add(kunci);
    const isi = jalur.join(' ').toUpperCase();
    if (!kata.every((satu) => isi.includes(satu))) return;
    const [penyulang = null, zona = null, segmen = null] = jalur;
    const label = jalur[ke]!;
    const namaSendiri = kata.some((satu) => label.toUpperCase().includes(satu));
    hasil.push({
      kunci,
      tingkat: TINGKAT[ke]!,
      label,
      jalur: jalur.slice(0, ke).join(' › '),
      nilai: { penyulang, zona, segmen },
      urutan: ke + (namaSendiri ? 0 : TINGKAT.length),
    });
  }

  for (const satu of sumber) {
    const jalur = [satu.penyulang, satu.zona, satu.segmen].map((nama) => nama?.trim() ?? '');
    for (let ke = 0; ke < jalur.length && jalur[ke]; ke++) tawarkan(jalur.slice(0, ke + 1));
  }
  return urutkan(hasil, ['jalur', 'label'])
    .sort((a, b) => a.urutan - b.urutan)
    .slice(0, maks)
    .map(({ urutan: _, ...tujuan }) => tujuan);
}
