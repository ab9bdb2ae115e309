import Database from 'lucide-react-native/icons/database';
import WifiOff from 'lucide-react-native/icons/wifi-off';

import { EmptyState } from '@/components/daftar/EmptyState';
import { useTerhubung } from '@/shared/network/net';

interface KosongJtmProps {
  /** Neither the server nor the phone has given a list. Why the server hasn't is said in the header, if it was asked. */
  takTerbaca: boolean;
}

/** Stands in the place of an empty list, and says why there are no lines. */
export function KosongJtm({ takTerbaca }: KosongJtmProps) {
  const terhubung = useTerhubung();
  return terhubung && !takTerbaca ? (
    <EmptyState
      Icon={Database}
      title="Belum ada data JTM"
      subtitle="Belum ada segmen JTM yang terdaftar di wilayah Anda. Tap Sync untuk memeriksa ulang."
    />
  ) : (
    <EmptyState
      Icon={terhubung ? Database : WifiOff}
      variant="error"
      title="Data belum tersedia"
      subtitle={terhubung ? 'Tap Sync untuk mencoba lagi.' : 'Hubungkan internet lalu tap Sync untuk unduh.'}
    />
  );
}
