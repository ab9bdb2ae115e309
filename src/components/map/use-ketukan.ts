import type { LngLat, MapFeature, PressHandler } from '@/platform/map/types';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { MapLine, MapTitik } from './jenis';
import type { Kamera } from './kamera';
import { bungkusBujur, pilihFitur } from './tekan';
import type { Pilihan } from './use-pilihan';

interface Bahan {
  kamera: Kamera;
  pilihan: Pilihan;
  garis: ReadonlyMap<string, MapLine>;
  titik: readonly MapTitik[];
  onTitikPress?: (id: string) => void;
  onMapPress?: (latitude: number, longitude: number) => void;
  onBeralih?: () => void;
}

const idDari = (fitur: MapFeature | undefined): string | null =>
  typeof fitur?.properties?.id === 'string' ? fitur.properties.id : null;

/** What a tap does, by what it meets. The functions stay the same, so that the map's sources do too. */
export function useKetukan({ kamera, pilihan, garis, titik, onTitikPress, onMapPress, onBeralih }: Bahan) {
  const bukaMarker = (fitur: MapFeature | undefined) => {
    const id = idDari(fitur);
    if (id === null) return false;
    if (id !== pilihan.terpilih) onBeralih?.();
    pilihan.bukaMarker(id, kamera.zoomMl());
    return true;
  };

  return {
    marker: useFungsiStabil<Parameters<PressHandler>, boolean>((fitur, di) => {
      const dipilih = pilihFitur(fitur, di, { berperingkat: true });
      if (!dipilih?.properties?.cluster || dipilih.geometry.type !== 'Point') return bukaMarker(dipilih);
      const letak = dipilih.geometry.coordinates as LngLat;
      onBeralih?.();
      void kamera.bukaKluster('osm-marker', Number(dipilih.properties.cluster_id), letak);
      return true;
    }),
    terpilih: useFungsiStabil<Parameters<PressHandler>, boolean>(([fitur]) => bukaMarker(fitur)),
    garis: useFungsiStabil<Parameters<PressHandler>, boolean>((fitur, di) => {
      const id = idDari(pilihFitur(fitur, di, { berperingkat: false }));
      if (id === null || !garis.has(id)) return false;
      onBeralih?.();
      pilihan.bukaGaris(id, di);
      return true;
    }),
    titik: useFungsiStabil<Parameters<PressHandler>, boolean>((fitur, di) => {
      const indeks: unknown = pilihFitur(fitur, di, { berperingkat: false })?.properties?.i;
      if (typeof indeks !== 'number') return false;
      pilihan.tutupPopup();
      const ditekan = titik[indeks];
      if (ditekan) onTitikPress?.(ditekan.id);
      return true;
    }),
    peta: useFungsiStabil(([longitude, latitude]: LngLat) => {
      pilihan.tutupPopup();
      onMapPress?.(latitude, bungkusBujur(longitude));
    }),
  };
}

export type Ketukan = ReturnType<typeof useKetukan>;
