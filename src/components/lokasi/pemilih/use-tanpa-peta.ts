import { keepPreviousData, useQuery } from '@tanstack/react-query';

import type { MapType } from '@/shared/map/jenis-peta';
import { findLocalTile } from '@/shared/map/offline/tile-lokal';
import { tileMenutupi } from '@/shared/map/tile';
import { TANPA_MENUNGGU, useAdaJaringan } from '@/shared/network/net';

/** A tile this many levels coarser is still enlarged into something that one can find one's way on. */
const TINGKAT_KASAR = 6;

interface Pandangan {
  lat: number;
  lng: number;
  zoom: number;
}

async function adaTileOffline({ lat, lng, zoom }: Pandangan): Promise<boolean> {
  const terdekat = Math.round(zoom);
  for (let z = terdekat; z >= Math.max(0, terdekat - TINGKAT_KASAR); z -= 1) {
    const [tile] = tileMenutupi({ latitude: lat, longitude: lng, zoomTampil: z, lebar: 1, tinggi: 1 });
    if (tile && (await findLocalTile(tile.z, tile.x, tile.y))) return true;
  }
  return false;
}

/** Whether the map stays blank at this place: there is no network, and the offline map doesn't cover it. */
export function useTanpaPeta(pusat: Pandangan, mapType: MapType): boolean {
  const tersambung = useAdaJaringan();
  const { data: tertutupi = true } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['peta-offline', 'menutupi', pusat],
    queryFn: () => adaTileOffline(pusat),
    enabled: !tersambung,
    // The answer for the last place stays while the map moves, so that the notice doesn't flicker.
    placeholderData: keepPreviousData,
    gcTime: 0,
  });
  // The offline map has the standard tiles only.
  return !tersambung && (mapType !== 'standard' || !tertutupi);
}
