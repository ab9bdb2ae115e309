import Database from 'lucide-react-native/icons/database';
import SearchX from 'lucide-react-native/icons/search-x';
import WifiOff from 'lucide-react-native/icons/wifi-off';

import { useTerhubung } from '@/shared/network/net';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { gabungTeks } from '@/shared/util/teks';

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
    <TidakCocok objek={objek} />
  ) : (
    <EmptyState
      Icon={Database}
      title={`Belum ada data ${objek}`}
      subtitle={`Belum ada ${objek} yang terdaftar di wilayah Anda.`}
    />
  );
}

interface TidakCocokProps {
  /** What the list holds, in lower case. */
  objek?: string;
  pesan?: string;
}

/** Stands in a list whose rows are all hidden by its search or its filter. It must never pass for an empty one. */
export function TidakCocok({ objek, pesan = 'Longgarkan pencarian atau saringannya.' }: TidakCocokProps) {
  const judul = gabungTeks(' ', ['Tidak ada', objek, 'yang cocok']);
  return <EmptyState variant="compact" Icon={SearchX} title={judul} subtitle={pesan} />;
}
