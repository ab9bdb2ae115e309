import Database from 'lucide-react-native/icons/database';
import WifiOff from 'lucide-react-native/icons/wifi-off';

import { EmptyState } from '@/components/daftar/EmptyState';
import { useTerhubung } from '@/shared/network/net';

/** Stands in the place of an empty list, and says why there are no lines. */
export function KosongJtm() {
  return useTerhubung() ? (
    <EmptyState
      Icon={Database}
      title="Belum ada data JTM"
      subtitle="Belum ada segmen JTM yang terdaftar di wilayah Anda. Tap Sync untuk memeriksa ulang."
    />
  ) : (
    <EmptyState
      Icon={WifiOff}
      variant="error"
      title="Data belum tersedia"
      subtitle="Hubungkan internet lalu tap Sync untuk unduh."
    />
  );
}
