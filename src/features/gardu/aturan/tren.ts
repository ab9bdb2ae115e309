import { terbaruDulu, type BebanBaris } from './beban';
import type { Seri } from './pengukuran';

export const TINGGI_TREN = 168;
export const KIRI_PLOT = 34;
export const TEPI_KANAN_PLOT = 10;
const DASAR_PLOT = 144;
const TINGGI_PLOT = 130;
const MAKS_LABEL = 4;

export const lebarTren = (lebarLayar: number) => Math.max(260, Math.min(520, lebarLayar - 46));

type Titik = Pick<BebanBaris, 'tanggal' | 'waktu' | 'iPeak'>;

/** "2024-05-03" as "05-03". */
function labelTanggal(tanggal: string): string {
  const bagian = tanggal.split('-');
  return bagian.length === 3 ? bagian.slice(1).join('-') : tanggal;
}

/**
 * The positions of points, lines and labels in the chart of peak currents. Dates are evenly spaced, however far apart
 * they are.
 */
export function tataTren(data: readonly Titik[], pilihan: Seri, lebar: number) {
  const tampil = data
    .filter(({ tanggal, waktu }) => tanggal && waktu && (pilihan === 'both' || waktu === pilihan))
    .sort((a, b) => terbaruDulu(b, a));
  if (tampil.length === 0) return null;

  const arus = tampil.map(({ iPeak }) => iPeak);
  const [terendah, tertinggi] = [Math.min(...arus), Math.max(...arus)];
  const sela = Math.max(1, (tertinggi - terendah) * 0.1);
  const bawah = Math.max(0, terendah - sela);
  const rentang = tertinggi + sela - bawah;
  const y = (nilai: number) => DASAR_PLOT - ((nilai - bawah) / rentang) * TINGGI_PLOT;

  const hari = [...new Set(tampil.map(({ tanggal }) => tanggal))];
  const lebarPlot = lebar - KIRI_PLOT - TEPI_KANAN_PLOT;
  const x = (slot: number) => KIRI_PLOT + (hari.length > 1 ? slot / (hari.length - 1) : 0.5) * lebarPlot;
  const langkah = Math.ceil(hari.length / MAKS_LABEL);

  return {
    // Lines less than one ampere apart, as for a single measurement, would be named alike by whole numbers.
    desimal: rentang < 4 ? 1 : 0,
    garis: [0, 0.25, 0.5, 0.75, 1].map((bagian) => bawah + bagian * rentang).map((nilai) => ({ nilai, y: y(nilai) })),
    label: hari.flatMap((tanggal, slot) =>
      slot % langkah === 0 || slot === hari.length - 1 ? [{ teks: labelTanggal(tanggal ?? ''), x: x(slot) }] : [],
    ),
    seri: (['Siang', 'Malam'] as const)
      .map((waktu) => ({
        waktu,
        titik: tampil
          .filter((satu) => satu.waktu === waktu)
          .map(({ tanggal, iPeak }) => ({ nilai: iPeak, x: x(hari.indexOf(tanggal)), y: y(iPeak) })),
      }))
      .filter(({ titik }) => titik.length > 0),
  };
}
