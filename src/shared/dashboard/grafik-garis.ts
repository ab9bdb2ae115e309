import { jumlahkan, puncak, type BatangWaktu, type SatuanBatang } from './deret-waktu';
import { dekodeWaktu, labelTanggal, type KunciWaktu } from './waktu';

export interface Titik {
  x: number;
  y: number;
}

/** A smooth path through the points that never swings beyond them: between two it stays between their heights. */
export function jalurHalus(titik: readonly Titik[]): string {
  const [awal, ...lanjutan] = titik;
  if (!awal) return '';
  const lereng = lanjutan.map(({ x, y }, i) => (y - titik[i]!.y) / (x - titik[i]!.x || 1));
  const singgung = (i: number): number => {
    const [kiri, kanan] = [lereng[i - 1], lereng[i]];
    if (kiri === undefined || kanan === undefined) return kiri ?? kanan ?? 0;
    return kiri * kanan <= 0 ? 0 : (2 * kiri * kanan) / (kiri + kanan);
  };
  const tulis = (...angka: number[]) => angka.map((satu) => satu.toFixed(1)).join(' ');
  const lengkung = lanjutan.map((ke, i) => {
    const dari = titik[i]!;
    const d = (ke.x - dari.x) / 3;
    return `C${tulis(dari.x + d, dari.y + singgung(i) * d, ke.x - d, ke.y - singgung(i + 1) * d, ke.x, ke.y)}`;
  });
  return [`M${tulis(awal.x, awal.y)}`, ...lengkung].join(' ');
}

const JARAK_LABEL = 18;

/** The points that get their value written above them: the peak, then from the left whichever has room. */
export function titikBerlabel<T extends Titik & BatangWaktu>(titik: readonly T[]): T[] {
  const tertinggi = puncak(titik);
  if (!tertinggi || tertinggi.nilai <= 0) return [];
  const berlabel = [tertinggi];
  for (const satu of titik) {
    if (satu.nilai > 0 && berlabel.every(({ x }) => Math.abs(x - satu.x) >= JARAK_LABEL)) berlabel.push(satu);
  }
  return berlabel;
}

/** The keys of the filter values that a line in this unit can show: those that name no row. */
export function kunciTerpilihGaris(saring: readonly KunciWaktu[], satuan: SatuanBatang): Set<string> {
  const cocok = saring.map(dekodeWaktu).filter((nilai) => nilai.satuan === satuan && !nilai.baris);
  return new Set(cocok.map(({ kunci }) => kunci));
}

/** What is selected in a series, and its sum: "5 Agu", "3 hari dipilih". Keys outside the series count too. */
export function ringkasTerpilih(deret: readonly BatangWaktu[], terpilih: ReadonlySet<string>, satuan: SatuanBatang) {
  const [pertama = ''] = terpilih;
  return {
    label: terpilih.size === 1 ? labelTanggal(pertama) : `${terpilih.size} ${satuan} dipilih`,
    nilai: jumlahkan(deret.filter(({ kunci }) => terpilih.has(kunci))),
  };
}
