import Database from 'lucide-react-native/icons/database';
import SearchX from 'lucide-react-native/icons/search-x';
import WifiOff from 'lucide-react-native/icons/wifi-off';

import { useTerhubung } from '@/shared/network/net';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

import { EmptyState } from './EmptyState';

interface Props {
  /** What the register holds, in lower case. */
  objek: string;
  /** Why the list can't be shown without a connection. */
  pesanOffline: string;
  memuat?: boolean;
  galat: string | null;
  tersaring?: boolean;
  /** Is left out where the screen is pulled to try again. */
  onUlang?: () => void;
}

/** Stands in the place of the rows of a register that only the server has, and says why there are none. */
export function KosongKatalog({ objek, pesanOffline, memuat, galat, tersaring, onUlang }: Props) {
  const terhubung = useTerhubung();
  if (!terhubung) {
    return <EmptyState variant="error" Icon={WifiOff} title="Butuh koneksi internet" subtitle={pesanOffline} />;
  }
  if (galat) {
    return (
      <EmptyState
        variant="error"
        Icon={Database}
        title="Gagal memuat"
        subtitle={galat}
        actionLabel="Coba lagi"
        onAction={onUlang}
      />
    );
  }
  if (memuat) return <KeadaanMemuat pesan="Memuat data..." />;
  return tersaring ? (
    <EmptyState
      variant="compact"
      Icon={SearchX}
      title={`Tidak ada ${objek} yang cocok`}
      subtitle="Longgarkan pencarian atau saringannya."
    />
  ) : (
    <EmptyState
      Icon={Database}
      title={`Belum ada data ${objek}`}
      subtitle={`Belum ada ${objek} yang terdaftar di wilayah Anda.`}
    />
  );
}
