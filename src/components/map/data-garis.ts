import type { LatLng } from '@/shared/geo/koordinat';
import { petakanBertahap, type Bertahap } from '@/shared/util/bertahap';
import { ingatDengan } from '@/shared/util/ingat';

import { fiturTitik, koleksiJson } from './data-marker';
import { cariRuas } from './garis-berimpit';
import type { MapLine, MapTitik } from './jenis';
import { WARNA_TITIK, keRgbaGpu, WARNA_GARIS, warnaHeksadesimal } from './warna';

export interface DataGaris {
  perId: ReadonlyMap<string, MapLine>;
  data: string;
}

/** The coordinates of each stretch as text. It takes longer than all the rest, and serves for as long as the line is the same. */
const teksRuas = ingatDengan((coords: readonly LatLng[], batas: string): string[] => {
  let awal = 0;
  return batas.split(' ').map((akhir) => {
    const potongan = coords.slice(awal, Number(akhir) + 1);
    awal = Number(akhir);
    return JSON.stringify(potongan.map(([latitude, longitude]) => [longitude, latitude]));
  });
});

/**
 * The map's features of each line. Lines that share a stretch are cut there, to run side by side. `sifat` gives what the layers
 * read of a line, beside `geser`.
 */
export function* fiturPerGaris<Garis extends Pick<MapLine, 'coords'>>(
  lines: readonly Garis[],
  sifat: (line: Garis) => object,
): Bertahap<string[][]> {
  const ruas = yield* cariRuas(lines.map(({ coords }) => coords));
  return yield* petakanBertahap(lines, (line, ke) => {
    const milik = ruas[ke]!;
    if (milik.length === 0) return [];
    const teks = teksRuas(line.coords, milik.map(({ akhir }) => akhir).join(' '));
    const tetap = sifat(line);
    return milik.map(({ geser }, nomor) => {
      const geometri = `{"type":"LineString","coordinates":${teks[nomor]}}`;
      return `{"type":"Feature","geometry":${geometri},"properties":${JSON.stringify({ ...tetap, geser })}}`;
    });
  });
}

const sifatGaris = ({ id, color, dashed }: MapLine) => ({
  id,
  w: keRgbaGpu(warnaHeksadesimal(color) ?? WARNA_GARIS),
  putus: dashed ? 1 : 0,
});

export function* susunGaris(lines: readonly MapLine[]): Bertahap<DataGaris> {
  const dipakai = lines.filter(({ coords }) => Array.isArray(coords) && coords.length >= 2);
  const perId = new Map<string, MapLine>();
  for (const line of dipakai) if (!perId.has(line.id)) perId.set(line.id, line);
  const fitur = yield* fiturPerGaris(dipakai, sifatGaris);
  return { perId, data: koleksiJson(fitur.flat()) };
}

export function susunTitik(titik: readonly MapTitik[]): string {
  return koleksiJson(
    titik.map(({ lat, lng, color }, i) => fiturTitik(lng, lat, { i, w: keRgbaGpu(color || WARNA_TITIK) })),
  );
}
