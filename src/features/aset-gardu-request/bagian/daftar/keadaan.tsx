import ClipboardCheck from 'lucide-react-native/icons/clipboard-check';
import CloudOff from 'lucide-react-native/icons/cloud-off';

import { EmptyState } from '@/components/daftar/EmptyState';
import { useOnline } from '@/shared/network/net';

/** A list of requests that can't be read, since they are only on the server. */
export function GagalMemuat({ onCobaLagi }: { onCobaLagi: () => void }) {
  const online = useOnline();
  return (
    <EmptyState
      Icon={CloudOff}
      variant="error"
      title="Pengajuan belum bisa dimuat"
      subtitle={online ? 'Terjadi gangguan saat mengambil data dari server.' : 'Daftar ini butuh koneksi internet.'}
      actionLabel="Coba lagi"
      onAction={onCobaLagi}
    />
  );
}

export const BelumAda = ({ periode }: { periode: string }) => (
  <EmptyState
    Icon={ClipboardCheck}
    title="Belum ada pengajuan"
    subtitle={`Tidak ada pengajuan pada periode ${periode}.`}
  />
);

interface TanpaPengajuanProps {
  gagal: boolean;
  /** The label of the chosen period. */
  periode: string;
  onCobaLagi: () => void;
}

/** Stands for a period's requests when there are none, or when that can't be known. */
export function TanpaPengajuan({ gagal, periode, onCobaLagi }: TanpaPengajuanProps) {
  return gagal ? <GagalMemuat onCobaLagi={onCobaLagi} /> : <BelumAda periode={periode} />;
}
