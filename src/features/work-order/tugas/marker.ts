/*
 * Turns a task into a map marker: its key becomes the marker's id, its display status gives the
 * colour and label, and its photo address and details fill the popup. The viewer's role in the
 * matter decides the last detail row and which button is offered.
 */
import type { MapMarker } from '@/components/map/jenis';

import { formatTenggat } from '../teks';
import { WARNA_POPUP_TUGAS, warnaStatusTampil } from '../warna';
import { kunciItemTugas, type ItemTugas } from './item';
import { urlFotoMini } from './rute';
import { labelStatusTampil } from './status';
import { tanpaSegmen } from './teks';

interface OpsiMarker {
  /**
   * Adds the role that the task is addressed to, and keeps the button at navigation even when
   * `bisaMulai` is true.
   */
  pemantau: boolean;
  /** The user can start this task now. */
  bisaMulai: boolean;
}

const MULAI = { label: 'Mulai Kerjakan', kind: 'mulai', color: WARNA_POPUP_TUGAS.mulai };
const NAVIGASI = { label: 'Navigasi', kind: 'navigasi', color: WARNA_POPUP_TUGAS.navigasi };

/** A task on the map with its popup. Null for a task without a point. */
export function markerTugas(tugas: ItemTugas, { pemantau, bisaMulai }: OpsiMarker): MapMarker | null {
  const { latitude, longitude, terlambat, statusTampil, peran } = tugas;
  // Compared with null because 0 is a valid coordinate, on the equator or the prime meridian.
  if (latitude === null || longitude === null) return null;
  // When this is empty the whole row is left out, and the late mark with it, since lateness shows
  // only there.
  const tenggat = formatTenggat(tugas.tenggat);
  return {
    id: kunciItemTugas(tugas),
    latitude,
    longitude,
    color: warnaStatusTampil(statusTampil).fg,
    title: tugas.kode,
    subtitle: tanpaSegmen(tugas.objek),
    statusLabel: labelStatusTampil(statusTampil),
    photoUrl: urlFotoMini(tugas),
    info: [
      { label: 'Pekerjaan', value: tugas.jenisLabel },
      ...(tenggat
        ? [
            {
              label: 'Tenggat',
              value: terlambat ? `${tenggat} (terlambat)` : tenggat,
              ...(terlambat && { color: WARNA_POPUP_TUGAS.terlambat }),
            },
          ]
        : []),
      ...(pemantau && peran ? [{ label: 'Pelaksana', value: peran.replaceAll('_', ' ') }] : []),
    ],
    secondaryAction: bisaMulai && !pemantau ? MULAI : NAVIGASI,
  };
}
