import { formatDurasi } from '@/features/gangguan/aturan/dasar';
import { fmtAngka, fmtDesimal, persen } from '@/shared/util/angka';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks } from '@/shared/util/teks';

import { fmtKm, tahunBuku, tglPendek } from './format';
import type { BukuPenyulang } from './rekaman';

const n = fmtAngka;

/** One key figure of a book. */
export interface Ubin {
  label: string;
  nilai: string;
  sub: string;
  /** The figure asks for attention. */
  waspada?: boolean;
}

/** Stands for a module that the user's role doesn't open: a 0 would be false. */
const tanpaAkses = (label: string): Ubin => ({ label, nilai: '—', sub: 'Tanpa akses modul' });

function ubinJaringan({ jaringan }: BukuPenyulang): Ubin {
  const { segmenTerpetakan, segmenMaster, panjangMeter, jumlahTiang } = jaringan;
  const label = 'Jaringan JTM';
  if (segmenTerpetakan === 0) return { label, nilai: '—', sub: 'Jalur belum dipetakan' };
  const sub = `${n(segmenTerpetakan)} dari ${n(segmenMaster)} segmen · ${n(jumlahTiang)} tiang`;
  return { label, nilai: fmtKm(panjangMeter), sub };
}

function ubinGardu({ gardu }: BukuPenyulang): Ubin {
  if (!gardu) return tanpaAkses('Gardu');
  const { total, kapasitasKva, kurangDariTigaFasa: kurang } = gardu;
  const sub = gabungTeks(' · ', [`${n(kapasitasKva)} kVA`, kurang > 0 && `${n(kurang)} di bawah 3 fasa`]);
  return { label: 'Gardu', nilai: n(total), sub };
}

function ubinGangguan({ gangguan }: BukuPenyulang): Ubin {
  if (!gangguan) return tanpaAkses('Gangguan');
  const { total, totalMenit, denganNyala } = gangguan;
  const sub =
    denganNyala > 0
      ? `${fmtDesimal(totalMenit / 60, 0)} jam padam · rata-rata ${formatDurasi(totalMenit / denganNyala)}`
      : 'Belum ada jam nyala';
  return { label: 'Gangguan', nilai: n(total), sub, waspada: total > 0 };
}

function ubinTemuan({ temuan }: BukuPenyulang): Ubin {
  const { terbuka, vegetasi, nonVegetasi, gardu, tertua, dicatatPeriode } = temuan;
  const umur = tertua[0]?.umurHari ?? null;
  const sub =
    terbuka > 0
      ? gabungTeks(' · ', [
          `${n(vegetasi)} vegetasi`,
          `${n(nonVegetasi + gardu)} lain`,
          umur !== null && `tertua ${n(umur)} hari`,
        ])
      : `${n(dicatatPeriode)} dicatat pada periode`;
  return { label: 'Temuan terbuka', nilai: n(terbuka), sub, waspada: terbuka > 0 };
}

function ubinWo({ workOrder }: BukuPenyulang): Ubin {
  const label = 'WO berjalan';
  if (!workOrder) return tanpaAkses(label);
  const { berjalan, terlambat } = workOrder;
  const sub = terlambat > 0 ? `${n(terlambat)} lewat tenggat` : 'tidak ada yang lewat tenggat';
  return { label, nilai: n(berjalan), sub };
}

function ubinPohon({ row, p0 }: BukuPenyulang): Ubin {
  const label = 'Pohon dieksekusi';
  if (!row && !p0) return tanpaAkses(label);
  const sub = gabungTeks(' · ', [row && `ROW ${n(row.pohon)}`, p0 && `P0 ${n(p0.pohon)}`]);
  return { label, nilai: n((row?.pohon ?? 0) + (p0?.pohon ?? 0)), sub };
}

function ubinKms({ kms }: BukuPenyulang): Ubin {
  const label = 'KMS realisasi';
  if (!kms) return tanpaAkses(label);
  const { realisasiKms, rencanaKms, laporan } = kms;
  const sub =
    rencanaKms > 0
      ? `dari rencana ${fmtDesimal(rencanaKms, 1)} kms · ${persen(realisasiKms, rencanaKms)}`
      : `${n(laporan)} laporan`;
  return { label, nilai: fmtDesimal(realisasiKms, 1), sub };
}

function ubinInspeksi(buku: BukuPenyulang): Ubin {
  const label = 'Inspeksi periode ini';
  const { inspeksi, penyulang } = buku;
  if (!inspeksi) return tanpaAkses(label);
  const { terakhir } = inspeksi;
  const sub = terakhir
    ? `segmen · terakhir ${namaRapi(terakhir.segmen)}, ${tglPendek(terakhir.tanggal, tahunBuku(buku))}`
    : 'segmen · belum pernah diinspeksi';
  return { label, nilai: `${n(inspeksi.segmenDikunjungi)} / ${n(penyulang.jumlahSegmen)}`, sub };
}

/** The key figures of a book, in their order. */
export const susunUbin = (buku: BukuPenyulang): Ubin[] =>
  [ubinJaringan, ubinGardu, ubinGangguan, ubinTemuan, ubinWo, ubinPohon, ubinKms, ubinInspeksi].map((ubin) =>
    ubin(buku),
  );
