import { useMemo } from 'react';

import type { MapImage, MapSource } from '@/platform/map/types';

import { susunTitik, type DataGaris } from './data-garis';
import { fiturMarker, fiturTitik, koleksiJson, type DataMarker } from './data-marker';
import { ikonDataUrl } from './ikon';
import { USER_MARKER_DATA_URL } from './ikon-pengguna';
import type { MapTitik } from './jenis';
import { LAPISAN_PENGGUNA, LAPISAN_TERPILIH, lapisanGaris, lapisanMarker, lapisanTitik } from './lapisan';
import { zoomTitik } from './titik-tersembunyi';
import type { Ketukan } from './use-ketukan';
import type { Pengguna } from './use-pengguna';
import type { Pilihan } from './use-pilihan';

interface Bahan {
  marker: DataMarker;
  garis: DataGaris;
  titik: readonly MapTitik[];
  ukuranTitik?: number;
  pilihan: Pilihan;
  posisi: Pengguna['posisi'];
  cluster: MapSource['cluster'];
  ketukan: Ketukan;
  /** The small points lead somewhere, so a line above them must not take their taps. */
  titikDitekan: boolean;
}

/** What the map draws, from the bottom up. Each part is made anew only when its own data changed. */
export function useSumberPeta(bahan: Bahan): readonly MapSource[] {
  const { marker, garis, titik, ukuranTitik, posisi, cluster, ketukan, titikDitekan } = bahan;
  const { terpilih, markerTerpilih, garisDisorot } = bahan.pilihan;

  const sumberTitik = useMemo<MapSource>(
    () => ({
      id: 'osm-titik',
      data: susunTitik(titik),
      layers: lapisanTitik(ukuranTitik, zoomTitik(titik.length)),
      onPress: ketukan.titik,
      reach: 8,
      pressedFirst: titikDitekan,
    }),
    [titik, ukuranTitik, ketukan.titik, titikDitekan],
  );
  const sumberGaris = useMemo<MapSource>(
    () => ({
      id: 'osm-garis',
      data: garis.data,
      layers: lapisanGaris(garisDisorot),
      onPress: ketukan.garis,
      reach: 12,
    }),
    [garis.data, garisDisorot, ketukan.garis],
  );
  const sumberMarker = useMemo<MapSource>(
    () => ({
      id: 'osm-marker',
      data: marker.data,
      cluster,
      layers: lapisanMarker(terpilih),
      onPress: ketukan.marker,
      reach: 8,
    }),
    [marker.data, cluster, terpilih, ketukan.marker],
  );
  const dataTerpilih = koleksiJson(markerTerpilih ? [fiturMarker(markerTerpilih).json] : []);
  const sumberTerpilih = useMemo<MapSource>(
    () => ({ id: 'osm-terpilih', data: dataTerpilih, layers: LAPISAN_TERPILIH, onPress: ketukan.terpilih, reach: 8 }),
    [dataTerpilih, ketukan.terpilih],
  );
  const dataPengguna = koleksiJson(posisi ? [fiturTitik(posisi.lng, posisi.lat, {})] : []);
  const sumberPengguna = useMemo<MapSource>(
    () => ({ id: 'osm-pengguna', data: dataPengguna, layers: LAPISAN_PENGGUNA }),
    [dataPengguna],
  );
  return useMemo(
    () => [sumberTitik, sumberGaris, sumberMarker, sumberTerpilih, sumberPengguna],
    [sumberTitik, sumberGaris, sumberMarker, sumberTerpilih, sumberPengguna],
  );
}

const GAMBAR_PENGGUNA: MapImage = { uri: USER_MARKER_DATA_URL, scale: 96 / 42 };

/** `ikon` has the names of the symbols, one a line. */
export function useGambarPeta(ikon: string): Readonly<Record<string, MapImage>> {
  return useMemo(() => {
    const simbol = ikon.split('\n').filter(Boolean);
    return {
      pengguna: GAMBAR_PENGGUNA,
      ...Object.fromEntries(simbol.map((id) => [id, { uri: ikonDataUrl(id), scale: 3 }])),
    };
  }, [ikon]);
}
