import { kmDariMeter } from '@/features/aset-jtm/format';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { proyeksiKeGaris } from '@/shared/geo/jarak';
import type { LatLng, Letak } from '@/shared/geo/koordinat';
import { ingatDengan } from '@/shared/util/ingat';

import type { HasilInspeksi } from '../rekaman';
import { kunciSegmen, kunciSegmenGaris } from './segmen';

/** The largest gap between two points that still counts as walked, when the server names none. */
export const CELAH_SUSUR_BAWAAN_M = 500;

/** How much of a segment was walked, and its whole length, in metres. */
export interface PanjangSegmen {
  disusuri: number;
  penuh: number;
}

export interface PanjangSesi {
  /** By `kunciSegmen`. A segment without a usable line is left out. */
  perSegmen: ReadonlyMap<string, PanjangSegmen>;
  totalPenuh: number;
  totalDisusuri: number;
  /** How many of the session's segments have no usable line. */
  tanpaGaris: number;
}

/** How much of a line lies between points that follow each other within the gap. */
export function panjangDisusuri(garis: readonly LatLng[], titik: readonly Letak[], celahMeter: number): number {
  const posisi = titik.flatMap((satu) => proyeksiKeGaris(satu, garis)?.posisi ?? []).sort((a, b) => a - b);
  return posisi.reduce((jumlah, satu, index) => {
    const jarak = index === 0 ? 0 : satu - posisi[index - 1]!;
    return jarak <= celahMeter ? jumlah + jarak : jumlah;
  }, 0);
}

/** The same, remembered for the line: each new result of a long patrol asks for all of its lines again. */
const panjangTersimpan = ingatDengan((garis: readonly LatLng[], titik: string, celahMeter: number) =>
  panjangDisusuri(garis, JSON.parse(titik) as Letak[], celahMeter),
);

type Garis = Pick<JtmLine, 'penyulang' | 'penyulangKey' | 'zona' | 'segmen' | 'coords' | 'panjangMeter'>;

/** Each point belongs to the line that it lies nearest to. */
function bagikanTitik(titik: readonly Letak[], garis: readonly Garis[]): (readonly Letak[])[] {
  if (garis.length === 1) return [titik];
  const bagian = garis.map((): Letak[] => []);
  for (const satu of titik) {
    const jarak = garis.map(({ coords }) => proyeksiKeGaris(satu, coords)?.jarak ?? Infinity);
    bagian[Math.max(0, jarak.indexOf(Math.min(...jarak)))]!.push(satu);
  }
  return bagian;
}

/** How much of the patrolled segments a session has walked. */
export function hitungPanjangSesi(
  hasil: readonly HasilInspeksi[],
  lines: readonly Garis[],
  celahMeter: number,
): PanjangSesi {
  const titikPer = new Map<string, Letak[]>();
  for (const satu of hasil) {
    const kunci = kunciSegmen(satu);
    const titik = titikPer.get(kunci) ?? [];
    titikPer.set(kunci, titik);
    if (satu.latitude !== null && satu.longitude !== null) titik.push({ lat: satu.latitude, lng: satu.longitude });
  }

  const garisPer = new Map<string, Garis[]>();
  for (const line of lines) {
    if (line.coords.length < 2 || !(line.panjangMeter > 0)) continue;
    const kunci = kunciSegmenGaris(line);
    if (titikPer.has(kunci)) garisPer.set(kunci, [...(garisPer.get(kunci) ?? []), line]);
  }

  const perSegmen = new Map<string, PanjangSegmen>();
  for (const [kunci, titik] of titikPer) {
    const garis = garisPer.get(kunci);
    if (!garis) continue;
    const bagian = bagikanTitik(titik, garis);
    perSegmen.set(kunci, {
      penuh: garis.reduce((jumlah, { panjangMeter }) => jumlah + panjangMeter, 0),
      disusuri: garis.reduce(
        (jumlah, { coords, panjangMeter }, index) =>
          jumlah + Math.min(panjangMeter, panjangTersimpan(coords, JSON.stringify(bagian[index]), celahMeter)),
        0,
      ),
    });
  }
  const semua = [...perSegmen.values()];
  return {
    perSegmen,
    totalPenuh: semua.reduce((jumlah, { penuh }) => jumlah + penuh, 0),
    totalDisusuri: semua.reduce((jumlah, { disusuri }) => jumlah + disusuri, 0),
    tanpaGaris: titikPer.size - perSegmen.size,
  };
}

/** 1250 m as "1,25". */
export const teksKms = (meter: number): string => kmDariMeter(meter);
