import type { LngLat, MapHandle } from '@/platform/map/types';

import { LEBAR_KARTU } from './KartuPopup';

/** The margin between a popup and the map's edge. */
const TEPI = 8;

interface Keadaan {
  map: MapHandle;
  ukuranPeta: { lebar: number; tinggi: number };
  /** Where the popup stands, how far its tail is moved from there, and how high it is. */
  at: LngLat;
  offsetY: number;
  tinggi: number;
}

/** Moves the map when a popup opened beyond its top or sides. */
export async function geserAgarTerlihat({ map, ukuranPeta, at, offsetY, tinggi }: Keadaan): Promise<void> {
  try {
    const [x, y] = await map.project(at);
    const turun = Math.max(0, TEPI - (y + offsetY - tinggi));
    const keKanan = Math.max(0, TEPI - (x - LEBAR_KARTU / 2));
    const keKiri = keKanan > 0 ? 0 : Math.max(0, x + LEBAR_KARTU / 2 - (ukuranPeta.lebar - TEPI));
    const datar = keKanan - keKiri;
    if (Math.abs(datar) < 1 && turun < 1) return;
    const center = await map.unproject([ukuranPeta.lebar / 2 - datar, ukuranPeta.tinggi / 2 - turun]);
    await map.move({ center, duration: 250, easing: 'ease' });
  } catch {
    // The map is gone, or can't tell: the popup stays where it is.
  }
}
