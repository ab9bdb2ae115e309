import { fmtBulat } from '@/shared/util/angka';

import { jumlahkan, puncak, type BatangWaktu, type MatriksWaktu, type SatuanBatang } from './deret-waktu';
import { ringkasTerpilih } from './grafik-garis';
import { dekodeWaktu, labelSel, labelTanggal, type KunciWaktu } from './waktu';

/** The keys of the bars that the filter marks. A value in another unit marks nothing. */
export function batangTerpilih(saring: readonly KunciWaktu[], satuan: SatuanBatang): Set<string> {
  const cocok = saring.map(dekodeWaktu).filter((nilai) => nilai.satuan === satuan);
  return new Set(cocok.map(({ kunci }) => kunci));
}

export const kunciSel = (baris: string, kunci: string) => `${baris}|${kunci}`;

/** The cells that the filter marks, by `kunciSel`. A value that names no row marks its whole column. */
export function selTerpilih(saring: readonly KunciWaktu[], matriks: MatriksWaktu): Set<string> {
  const semuaBaris = matriks.baris.map(({ label }) => label);
  const cocok = saring.map(dekodeWaktu).filter(({ satuan }) => satuan === matriks.satuan);
  return new Set(cocok.flatMap(({ kunci, baris }) => (baris ? [baris] : semuaBaris).map((b) => kunciSel(b, kunci))));
}

export interface Ukuran {
  /** The unit word: "pohon". */
  satuan: string;
  format: (nilai: number) => string;
}

/** The line above the bars: "1.234 pohon · puncak 87 (12 Mar)", or what is selected. */
export function tajukBatang(
  { batang, unit }: { batang: readonly BatangWaktu[]; unit: SatuanBatang },
  terpilih: ReadonlySet<string>,
  { satuan, format }: Ukuran,
): string {
  if (terpilih.size > 0) {
    const { label, nilai } = ringkasTerpilih(batang, terpilih, unit);
    return `${label}: ${format(nilai)} ${satuan}`;
  }
  const total = `${format(jumlahkan(batang))} ${satuan}`;
  const tertinggi = puncak(batang);
  if (!tertinggi || tertinggi.nilai <= 0) return total;
  return `${total} · puncak ${format(tertinggi.nilai)} (${labelTanggal(tertinggi.kunci)})`;
}

/** The line above the heat map: "1.234 pohon · 9 minggu aktif", or what is selected. */
export function tajukMatriks(
  { matriks, total }: { matriks: MatriksWaktu; total: number },
  terpilih: ReadonlySet<string>,
  { satuan, format }: Ukuran,
): string {
  const [pertama] = terpilih;
  if (!pertama) return `${format(total)} ${satuan} · ${fmtBulat(matriks.aktif)} ${matriks.satuan} aktif`;
  const sel = matriks.baris.flatMap((baris) => baris.sel.filter((s) => terpilih.has(kunciSel(baris.label, s.kunci))));
  const jumlah = `${format(jumlahkan(sel))} ${satuan}`;
  if (terpilih.size > 1) return `${terpilih.size} sel dipilih: ${jumlah}`;
  const pemisah = pertama.lastIndexOf('|');
  return `${pertama.slice(0, pemisah)} · ${labelSel(pertama.slice(pemisah + 1), matriks.satuan)}: ${jumlah}`;
}

/**
 * Leaves out each label that the next one follows in fewer columns than a label takes. It is the earlier one that goes: a
 * heat map may begin with the last week of a month.
 */
export function renggangkan(label: readonly string[], kolomPerLabel: number): string[] {
  return label.reduceRight<string[]>(
    (kanan, satu) => [kanan.slice(0, kolomPerLabel - 1).some(Boolean) ? '' : satu, ...kanan],
    [],
  );
}

const LANGKAH_LABEL = [1, 2, 3, 5, 6, 7, 10, 12, 14];

/** Every how many bars a label stands, so that the labels fit the width. */
export function langkahLabel(jumlahBatang: number, lebar: number, unit: SatuanBatang): number {
  const muat = Math.max(2, Math.floor(lebar / (unit === 'bulan' ? 28 : 18)));
  const perlu = Math.ceil(jumlahBatang / muat);
  return LANGKAH_LABEL.find((langkah) => langkah >= perlu) ?? perlu;
}
