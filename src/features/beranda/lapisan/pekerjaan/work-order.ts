import type { AksiPopup, MapMarker } from '@/components/map/jenis';
import { formatTenggat } from '@/features/work-order/teks';
import type { ItemTugas } from '@/features/work-order/tugas/item';
import { labelStatusTampil, STATUS_TAMPIL_DITUGASKAN_KE_SAYA } from '@/features/work-order/tugas/status';
import { warnaStatusTampil } from '@/features/work-order/warna';
import { koordinatTerpakai } from '@/shared/geo/koordinat';

import { idMarker } from '../../id-marker';
import { WARNA_AKSI } from '../../warna';
import type { FotoMarker } from './umum';

/** The statuses of work that is under way, which are also those of a role's own task box. */
export const STATUS_LAYER_WO = STATUS_TAMPIL_DITUGASKAN_KE_SAYA;

export const AKSI_MULAI_WO = 'wo_start';
const MULAI: AksiPopup = { label: 'Mulai Kerjakan', kind: AKSI_MULAI_WO };

const berjalan = ({ sumber, statusTampil }: ItemTugas) => sumber === 'WO' && STATUS_LAYER_WO.includes(statusTampil);

/** The task box also has findings, which stand on a layer of their own. */
export const woBerjalan = (items: readonly ItemTugas[]): ItemTugas[] => items.filter(berjalan);

/** The work orders that can stand on the map. */
export const tugasLayerWo = (items: readonly ItemTugas[]): ItemTugas[] =>
  items.filter((item) => berjalan(item) && koordinatTerpakai(item.latitude, item.longitude));

/** The findings that somebody is working on. On the map they show as their work order. */
export const idTemuanBerWo = (items: readonly ItemTugas[]): ReadonlySet<string> =>
  new Set(items.filter(berjalan).flatMap(({ temuanId }) => temuanId || []));

interface OpsiMarkerWo {
  foto?: (item: ItemTugas) => FotoMarker | null;
  bisaMulai?: (item: ItemTugas) => boolean;
}

export function markerWorkOrder(items: readonly ItemTugas[], { foto, bisaMulai }: OpsiMarkerWo = {}): MapMarker[] {
  return tugasLayerWo(items).map((item): MapMarker => {
    const { id, statusTampil, peran, terlambat } = item;
    const tenggat = formatTenggat(item.tenggat) ?? 'Tanpa tenggat';
    const gambar = foto?.(item);
    return {
      id: idMarker('wo', id),
      kind: 'wo',
      latitude: item.latitude!,
      longitude: item.longitude!,
      color: warnaStatusTampil(statusTampil).fg,
      title: item.objek,
      subtitle: labelStatusTampil(statusTampil),
      statusLabel: item.kode,
      info: [
        { label: 'Jenis', value: item.jenisLabel },
        ...(peran ? [{ label: 'Penerima', value: peran.replaceAll('_', ' ') }] : []),
        terlambat
          ? { label: 'Tenggat', value: `${tenggat} · terlambat`, color: WARNA_AKSI.terlambat }
          : { label: 'Tenggat', value: tenggat },
      ],
      photoUrl: gambar?.url,
      photoBadge: gambar?.badge,
      secondaryAction: bisaMulai?.(item) ? MULAI : null,
    };
  });
}
