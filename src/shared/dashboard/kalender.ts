import { fmtYmd, hariKeDalamMinggu, keTanggal, selisihHari } from '@/shared/util/hari';

import { formatDateShort, type RentangHari } from './periode';
import { pasangGrid } from './seksi';

/** The weeks of a month, Monday first, with null for the days of its neighbours. January is 0. */
export function pekanBulan(tahun: number, bulan: number): (string | null)[][] {
  const kosongAwal = hariKeDalamMinggu(new Date(tahun, bulan, 1));
  const jumlahHari = new Date(tahun, bulan + 1, 0).getDate();
  const sel = Array.from({ length: Math.ceil((kosongAwal + jumlahHari) / 7) * 7 }, (_, index) => {
    const hari = index - kosongAwal + 1;
    return hari >= 1 && hari <= jumlahHari ? fmtYmd(new Date(tahun, bulan, hari)) : null;
  });
  return pasangGrid(sel, 7);
}

export function satuHari({ from, to }: RentangHari): boolean {
  return from !== '' && from === to;
}

/** A first tap picks a day, a second one a range, a third starts again. Null when the tap changes nothing. */
export function ketukHari(kini: RentangHari, hari: string): RentangHari | null {
  if (!satuHari(kini)) return { from: hari, to: hari };
  if (hari === kini.from) return null;
  return hari > kini.from ? { from: kini.from, to: hari } : { from: hari, to: kini.from };
}

/** "3 Ags 2025 – 9 Ags 2025 · 7 hari". */
export function ringkasanKalender({ from, to }: RentangHari): string {
  if (!from || !to) return 'Ketuk tanggal untuk memilih';
  if (from === to) return `${formatDateShort(from)} · 1 hari`;
  const [awal, akhir] = [keTanggal(from), keTanggal(to)];
  const hari = awal && akhir ? selisihHari(awal, akhir) + 1 : 1;
  return `${formatDateShort(from)} – ${formatDateShort(to)} · ${hari} hari`;
}
