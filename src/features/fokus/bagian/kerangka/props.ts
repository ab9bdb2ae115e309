import type { ReactNode } from 'react';

import type { MapLine, MapMarker } from '@/components/map/jenis';
import type { Letak } from '@/shared/geo/koordinat';

import type { JenisFokus } from '../../peran';
import type { SiapOfflineFokus } from '../../siap-offline/use-siap-offline';

/** The switch between the two views, for the roles that may look at both. */
export interface GantiJenis {
  nilai: JenisFokus;
  onUbah: (jenis: JenisFokus) => void;
}

/** What a focus view gives its frame. */
export interface KerangkaFokusProps {
  jenis: JenisFokus;
  /** The last line of the top card. */
  ringkasan: ReactNode;
  keadaanOffline?: SiapOfflineFokus['keadaan'];
  /** The id of a marker or a line is the key of its item in the queue. */
  markers: readonly MapMarker[];
  lines?: readonly MapLine[];
  posisi: Letak | null;
  segarkanPosisi: () => void;
  /** The marker of an item with what only its open popup shows. Null when there is no more to it. */
  markerLengkap?: (kunci: string) => MapMarker | null;
  /** A button in the popup of a marker, by its kind, or the only one of a line's popup. Null is the link to the detail. */
  onBuka: (id: string, aksi: string | null) => void;
  /** What is left to do, for the message after a report was sent. */
  sisaTugas?: number;
  legenda?: ReactNode;
  kepala: ReactNode;
  children?: ReactNode;
  /** Which list `children` shows: another one begins at its top. */
  kunciDaftar: string;
  gantiJenis?: GantiJenis;
}
