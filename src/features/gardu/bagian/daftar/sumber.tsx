import Database from 'lucide-react-native/icons/database';
import WifiOff from 'lucide-react-native/icons/wifi-off';

import { EmptyState } from '@/components/daftar/EmptyState';
import type { Segar } from '@/components/daftar/segar';
import { useTerhubung } from '@/shared/network/net';

import type { PuncakPerGardu } from '../../aturan/beban';
import type { BacaanPengukuran } from '../../data/pengukuran';
import type { LocalGardu } from '../../rekaman';

/** What both tabs of the list stand on. */
export interface SumberGardu {
  /** The substations of the user's units, never narrowed by a search. */
  gardus: readonly LocalGardu[];
  puncak: PuncakPerGardu;
  /** Until the measurements are read, a substation without a peak may still have been measured. */
  pengukuran: BacaanPengukuran;
  isLoading: boolean;
  segar: Segar;
}

export function BelumAdaGardu() {
  return useTerhubung() ? (
    <EmptyState
      Icon={Database}
      title="Belum ada data gardu"
      subtitle="Tap tombol Sync di atas untuk unduh daftar gardu ke perangkat."
    />
  ) : (
    <EmptyState
      Icon={WifiOff}
      title="Data belum tersedia"
      subtitle="Hubungkan internet lalu tap Sync untuk unduh."
      variant="error"
    />
  );
}
