/*
 * Draws one figure of the book as a line chart, with its points on the first day of the month. The
 * caller picks the figure through nilai.
 */
import { GrafikGaris } from '@/components/dasbor/GrafikGaris';

import { akhirBulan } from '../format';
import type { BukuPenyulang } from '../rekaman';

type Bulan = BukuPenyulang['bulanan'][number];

function seriBulanan(bulanan: readonly Bulan[], nilai: (bulan: Bulan) => number | null) {
  // A month of null leaves no point, while a 0 is kept as a real value.
  return bulanan.flatMap((bulan) => {
    const satu = nilai(bulan);
    return satu === null ? [] : { tanggal: `${bulan.bulan}-01`, nilai: satu };
  });
}

interface GrafikBulananProps {
  buku: BukuPenyulang;
  judul: string;
  satuan: string;
  warna: string;
  /** Null for a month of which nothing is known. */
  nilai: (bulan: Bulan) => number | null;
}

/** A figure by month. A single month makes no chart. */
export function GrafikBulanan({ buku: { bulanan, hariIni }, nilai, ...grafik }: GrafikBulananProps) {
  const titik = seriBulanan(bulanan, nilai);
  const [pertama] = bulanan;
  const terakhir = bulanan.at(-1);
  // The comparison is of the objects themselves, so it holds when the book has a single month.
  if (titik.length === 0 || !pertama || !terakhir || pertama === terakhir) return null;
  const rentang = { from: `${pertama.bulan}-01`, to: akhirBulan(terakhir.bulan) };
  return <GrafikGaris {...grafik} titik={titik} rentang={rentang} hariIni={hariIni} />;
}
