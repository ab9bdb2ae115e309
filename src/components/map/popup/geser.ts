import type { LngLat, MapHandle } from '@/platform/map/types';

import type { Tertutup } from '../jenis';
import { LEBAR_KARTU } from './KartuPopup';

/** The margin between a popup and the edge of what can be seen of the map. */
const TEPI = 8;

const TANPA_TOMBOL = { bawah: 0, kanan: 0 };

/** How high a popup may be to be seen whole. */
export const ruangPopup = (tinggiPeta: number, { atas = 0, bawah = 0, tombol = TANPA_TOMBOL }: Tertutup = {}) =>
  tinggiPeta - atas - bawah - tombol.bawah - 2 * TEPI;

interface Keadaan {
  map: MapHandle;
  ukuranPeta: { lebar: number; tinggi: number };
  tertutup?: Tertutup;
  /** Where the popup stands, how far its tail is moved from there, and how high it is. */
  at: LngLat;
  offsetY: number;
  tinggi: number;
}

/** Moves the map when a popup opened beyond its edges, or behind what covers it. One that is too high keeps its top. */
export async function geserAgarTerlihat({ map, ukuranPeta, tertutup = {}, ...popup }: Keadaan): Promise<void> {
  const { atas = 0, bawah = 0, tombol = TANPA_TOMBOL } = tertutup;
  try {
    const [x, y] = await map.project(popup.at);
    const ujung = y + popup.offsetY;
    const keAtas = Math.max(0, ujung - (ukuranPeta.tinggi - bawah - tombol.bawah - TEPI));
    const turun = Math.max(-keAtas, atas + TEPI - (ujung - popup.tinggi));
    const keKanan = Math.max(0, TEPI - (x - LEBAR_KARTU / 2));
    const keKiri = keKanan > 0 ? 0 : Math.max(0, x + LEBAR_KARTU / 2 - (ukuranPeta.lebar - tombol.kanan - TEPI));
    const datar = keKanan - keKiri;
    if (Math.abs(datar) < 1 && Math.abs(turun) < 1) return;
    const center = await map.unproject([ukuranPeta.lebar / 2 - datar, ukuranPeta.tinggi / 2 - turun]);
    await map.move({ center, duration: 250, easing: 'ease' });
  } catch {
    // The map is gone, or can't tell: the popup stays where it is.
  }
}
