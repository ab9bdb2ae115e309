import type { ReactNode } from 'react';

import type { OpsiFilter } from '@/components/daftar/use-rekap-filter';
import type { PendingFotoOverride } from '@/shared/foto-queue/hooks';
import type { Ikon } from '@/shared/ui/ikon';

/** What a module says of one report. The frame adds status, time and creator. */
export interface IsiLaporan {
  judul: string;
  /** One line under the title. */
  teks: string;
  /** Follows the title, and is cut short first. The grid's cards show neither this nor the fields below. */
  alamat?: string | null;
  /** Instead of `teks`, for more than one line. Make it of `TeksBaris`. */
  rincian?: ReactNode;
  /** At the end of the creator's line. */
  catatan?: string | null;
}

/** All that differs between the recaps of the report modules. `isi` and `foto` are asked only for the rows in view. */
export interface Rekap<T> {
  isi: (row: T) => IsiLaporan;
  /** Without it the rows have no photo, and there is no grid. A draft's photo is found by the frame. */
  foto?: {
    /** `antre` holds the report's photos that are still in the upload queue. */
    alamat: (row: T, untuk: 'baris' | 'kartu', antre?: PendingFotoOverride) => string | null;
    /** Stands in a row that has no photo. */
    Icon?: Ikon;
  };
  /** How the creator's name is written, where not by `toProperCase`. */
  nama?: (teks: string) => string;
  filter?: OpsiFilter<T>;
  /** What an empty list says while there is a connection. */
  kosong: { Icon: Ikon; teks: string };
}
