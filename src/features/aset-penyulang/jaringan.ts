import { beroperasi, kelompokKonduktor, KONDUKTOR_KOSONG } from '@/features/aset-jtm/format';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { bagiPerLabel } from '@/shared/dashboard/kelompok';
import type { Palet } from '@/shared/ui/palet';
import { persen } from '@/shared/util/angka';

import type { PenyulangAset, SegmenTerpetakan } from './susunan';
import { warnaKonduktor } from './warna';

/** One part of the network's length. */
export interface ItemKomposisi {
  key: string;
  meter: number;
  /** One of the theme's colours, or one of its own. */
  nada?: keyof Pick<Palet, 'aksen' | 'ok' | 'pending' | 'netral'>;
  warna?: string;
}

interface UjungTerjauh {
  segmen: string;
  meter: number;
  /** The chain to the feeder's start is broken, and the end may be further away. */
  batasBawah: boolean;
}

export interface RingkasanJaringan {
  tanpaKoordinat: number;
  terjauh: UjungTerjauh | null;
  kedalaman: number;
  /** The names of the segments with which the feeder starts. */
  pangkal: string[];
  jalur: ItemKomposisi[];
  status: ItemKomposisi[];
  konduktor: ItemKomposisi[];
}

const panjang = (lines: readonly JtmLine[]) => lines.reduce((jumlah, { panjangMeter }) => jumlah + panjangMeter, 0);

function ujungTerjauh(lines: readonly JtmLine[]): UjungTerjauh | null {
  let terjauh: UjungTerjauh | null = null;
  for (const { id, segmen, sampaiPangkalMeter: meter, rantaiUtuh } of lines) {
    if (meter === undefined || (terjauh && meter <= terjauh.meter)) continue;
    terjauh = { segmen: segmen ?? id, meter, batasBawah: rantaiUtuh === false };
  }
  return terjauh;
}

/** The longest first. "Not filled in" has a rank too, but the neutral colour. */
function komposisiKonduktor(lines: readonly JtmLine[]): ItemKomposisi[] {
  return [...bagiPerLabel(lines, kelompokKonduktor)]
    .map(([key, isi]) => ({ key, meter: panjang(isi) }))
    .sort((a, b) => b.meter - a.meter)
    .map((item, i) =>
      item.key === KONDUKTOR_KOSONG ? { ...item, nada: 'netral' } : { ...item, warna: warnaKonduktor(i) },
    );
}

export const segmenTerpetakan = ({ zona }: PenyulangAset): SegmenTerpetakan[] =>
  zona.flatMap(({ segmen }) => segmen.flatMap((satu) => (satu.jtm ? satu : [])));

export function ringkasJaringan(penyulang: PenyulangAset): RingkasanJaringan {
  const segmen = segmenTerpetakan(penyulang);
  const lines = segmen.map(({ jtm }) => jtm);
  const bagian = (key: string, nada: ItemKomposisi['nada'], cocok: (line: JtmLine) => boolean): ItemKomposisi => ({
    key,
    nada,
    meter: panjang(lines.filter(cocok)),
  });
  const berisi = ({ meter }: ItemKomposisi) => meter > 0;
  return {
    tanpaKoordinat: lines.reduce((jumlah, { tanpaKoordinat }) => jumlah + tanpaKoordinat, 0),
    terjauh: ujungTerjauh(lines),
    kedalaman: Math.max(0, ...lines.map(({ kedalaman = 0 }) => kedalaman)),
    pangkal: segmen.flatMap(({ nama, induk }) => (induk ? [] : nama)),
    jalur: [
      bagian('Mainline', 'aksen', ({ jenisJalur }) => jenisJalur === 'MAINLINE'),
      bagian('Percabangan', 'ok', ({ jenisJalur }) => jenisJalur === 'PERCABANGAN'),
    ].filter(berisi),
    status: [
      bagian('Operasi', 'ok', ({ statusOperasi }) => beroperasi(statusOperasi)),
      bagian('Tidak operasi', 'pending', ({ statusOperasi }) => !beroperasi(statusOperasi)),
    ].filter(berisi),
    konduktor: komposisiKonduktor(lines),
  };
}

/** A part that would round to nothing reads "<1%". */
export function persenKomposisi(meter: number, total: number): string {
  return total > 0 && meter > 0 && meter / total < 0.01 ? '<1%' : (persen(meter, total) ?? '0%');
}
