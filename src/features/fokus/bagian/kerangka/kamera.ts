import type { MapLine, MapMarker } from '@/components/map/jenis';
import type { Letak } from '@/shared/geo/koordinat';

import { pusatTitik, saringAktif, type SaringJaringan } from '../../saring/aturan';

/** What moves the focus map. Nothing else does: neither new markers nor a new position. */
export type PeristiwaKamera =
  | { jenis: 'awal'; posisi: Letak | null }
  | { jenis: 'sorot'; kunci: string }
  | { jenis: 'saring'; nilai: SaringJaringan }
  | { jenis: 'cari'; marker: Pick<MapMarker, 'id' | 'latitude' | 'longitude'> };

export type GerakKamera =
  | (Letak & { zoom?: number; instant?: boolean })
  /** Highlighting moves the map in its turn. */
  | { sorot: string }
  | null;

interface IsiPeta {
  markers: readonly MapMarker[];
  lines: readonly MapLine[];
}

const ZOOM_AWAL = 13;
const ZOOM_HASIL_CARI = 17;

const letak = ({ latitude, longitude }: Pick<MapMarker, 'latitude' | 'longitude'>): Letak => ({
  lat: latitude,
  lng: longitude,
});

export function gerakKamera(peristiwa: PeristiwaKamera, { markers, lines }: IsiPeta): GerakKamera {
  switch (peristiwa.jenis) {
    case 'awal': {
      const pusat = peristiwa.posisi ?? (markers[0] ? letak(markers[0]) : null);
      return pusat && { ...pusat, zoom: ZOOM_AWAL, instant: true };
    }
    case 'sorot': {
      const marker = markers.find(({ id }) => id === peristiwa.kunci);
      if (marker) return letak(marker);
      const coords = lines.find(({ id }) => id === peristiwa.kunci)?.coords ?? [];
      const tengah = coords[Math.floor(coords.length / 2)];
      return tengah ? { lat: tengah[0], lng: tengah[1] } : null;
    }
    case 'saring': {
      if (!saringAktif(peristiwa.nilai)) return null;
      const { daftar } = peristiwa.nilai;
      const [garis] = lines;
      if (garis && lines.length === 1 && daftar.length === 1 && daftar[0]?.segmen) return { sorot: garis.id };
      const titik = markers.map(({ latitude, longitude }) => [latitude, longitude] as const);
      return pusatTitik([...titik, ...lines.flatMap(({ coords }) => coords)]);
    }
    case 'cari': {
      const { marker } = peristiwa;
      if (markers.some(({ id }) => id === marker.id)) return null;
      return { ...letak(marker), zoom: ZOOM_HASIL_CARI };
    }
    default:
      return peristiwa satisfies never;
  }
}
