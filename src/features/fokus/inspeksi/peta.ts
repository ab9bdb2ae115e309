import type { MapLine, MapMarker } from '@/components/map/jenis';

import { titikDari } from '../aturan';
import type { GarisSegmen } from '../data/segmen';
import { WARNA_FOKUS } from '../warna';
import { markerItemInspeksi } from './marker';
import type { ItemAntreanInspeksi } from './susun';

const berpenanda = ({ jenis }: ItemAntreanInspeksi) => jenis !== 'segmen' && jenis !== 'sesi';

/** Null for an item that has no marker. */
export function markerInspeksi(item: ItemAntreanInspeksi, foto: string | null = null): MapMarker | null {
  const titik = berpenanda(item) ? titikDari(item.lat, item.lng) : null;
  return titik && markerItemInspeksi({ ...item, ...titik }, foto);
}

/** The segments that are drawn on the map. */
export function garisInspeksi(
  items: readonly ItemAntreanInspeksi[],
  garis: ReadonlyMap<string, GarisSegmen>,
): MapLine[] {
  return items.flatMap(({ jenis, id, kunci, kelas, judul, baris3, keterangan }) => {
    const coords = jenis === 'segmen' && garis.get(id)?.coords;
    if (!coords) return [];
    const color = kelas === 'lewat' ? WARNA_FOKUS.merah : WARNA_FOKUS.abuGaris;
    return { id: kunci, coords, color, title: judul, subtitle: baris3, statusLabel: keterangan, statusColor: color };
  });
}
