import { fiturTitik, koleksiJson } from './data-marker';
import { pecahGarisBerimpit } from './garis-berimpit';
import type { MapLine, MapTitik } from './jenis';
import { WARNA_TITIK, keRgbaGpu, WARNA_GARIS, warnaHeksadesimal } from './warna';

export interface DataGaris {
  perId: ReadonlyMap<string, MapLine>;
  data: string;
}

/** Lines that share a stretch are cut there, to run side by side. */
export function susunGaris(lines: readonly MapLine[]): DataGaris {
  const dipakai = lines.filter(({ coords }) => Array.isArray(coords) && coords.length >= 2);
  const perId = new Map<string, MapLine>();
  for (const line of dipakai) if (!perId.has(line.id)) perId.set(line.id, line);

  const potongan = pecahGarisBerimpit(
    dipakai.map(({ coords }) => coords.map(([latitude, longitude]) => [longitude, latitude])),
  );
  const fitur = potongan.map(({ indeks, coords, geser }) => {
    const { id, color, dashed } = dipakai[indeks]!;
    return JSON.stringify({
      type: 'Feature',
      geometry: { type: 'LineString', coordinates: coords },
      properties: { id, w: keRgbaGpu(warnaHeksadesimal(color) ?? WARNA_GARIS), putus: dashed ? 1 : 0, geser },
    });
  });
  return { perId, data: koleksiJson(fitur) };
}

export function susunTitik(titik: readonly MapTitik[]): string {
  return koleksiJson(
    titik.map(({ lat, lng, color }, i) => fiturTitik(lng, lat, { i, w: keRgbaGpu(color || WARNA_TITIK) })),
  );
}
