import type { MapMarker } from '@/components/map/jenis';
import { ingat } from '@/shared/util/ingat';

/** More hits than this are left out. */
export const MAKS_HASIL = 50;

/** Only letters a to z and digits count, in lower case: "GT-12 A" is found as "gt12a". */
export const normSearch = (teks: string): string => teks.toLowerCase().replace(/[^a-z0-9]/g, '');

interface Entri {
  marker: MapMarker;
  title: string;
  subtitle: string;
  meta: string;
  info: string;
}

/** 0 for a word that the marker doesn't have. */
function nilaiKata({ title, subtitle, meta, info }: Entri, kata: string): number {
  const tempat = title.indexOf(kata);
  if (tempat === 0) return title.length === kata.length ? 1000 : 600;
  if (tempat > 0) return 350;
  if (subtitle.includes(kata)) return 180;
  if (meta.includes(kata)) return 120;
  return info.includes(kata) ? 60 : 0;
}

/** 0 for a marker that lacks one of the words. Among equals a short title comes first. */
function nilaiMarker(satu: Entri, kata: readonly string[]): number {
  let jumlah = Math.max(0, 40 - satu.title.length);
  for (const bagian of kata) {
    const nilai = nilaiKata(satu, bagian);
    if (nilai === 0) return 0;
    jumlah += nilai;
  }
  return jumlah;
}

export interface Pencari {
  /** Reads the texts of some more markers. Answers whether any are left, which the first search would read at once. */
  siapkan: () => boolean;
  /** The best hits first, and equally good ones in the order of the markers. */
  cari: (teks: string) => MapMarker[];
}

/** So many markers are read without holding up the keyboard. */
const SEKALI_BACA = 500;

/** Searches these markers. Their texts are read once, and kept for as long as this is. */
export function buatPencari(markers: readonly MapMarker[]): Pencari {
  const indeks: Entri[] = [];
  // Many markers share a status, a feeder or a street.
  const norm = ingat(normSearch);
  function baca(sampai: number): void {
    for (const marker of markers.slice(indeks.length, sampai)) {
      indeks.push({
        marker,
        title: normSearch(marker.title ?? ''),
        subtitle: norm(marker.subtitle ?? ''),
        meta: norm(marker.meta ?? '') + norm(marker.statusLabel ?? ''),
        info: (marker.info ?? []).map(({ value }) => norm(String(value ?? ''))).join(''),
      });
    }
  }
  return {
    siapkan() {
      baca(indeks.length + SEKALI_BACA);
      return indeks.length < markers.length;
    },
    cari(teks) {
      const kata = teks.split(/\s+/).map(normSearch).filter(Boolean);
      if (kata.length === 0) return [];
      baca(markers.length);
      // A short word fits thousands of markers. Only the best are kept in order, since sorting all of them takes longer.
      const terbaik: { marker: MapMarker; nilai: number }[] = [];
      for (const satu of indeks) {
        const nilai = nilaiMarker(satu, kata);
        if (nilai <= (terbaik[MAKS_HASIL - 1]?.nilai ?? 0)) continue;
        const tempat = terbaik.findIndex((lain) => lain.nilai < nilai);
        terbaik.splice(tempat < 0 ? terbaik.length : tempat, 0, { marker: satu.marker, nilai });
        if (terbaik.length > MAKS_HASIL) terbaik.pop();
      }
      return terbaik.map(({ marker }) => marker);
    },
  };
}
