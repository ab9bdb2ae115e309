import Database from 'lucide-react-native/icons/database';
import Zap from 'lucide-react-native/icons/zap';

import { EmptyState } from '@/components/daftar/EmptyState';

/** Stands in the place of the feeders. A phone without the area's master data knows nothing about it. */
export function KosongPenyulang({ gagal }: { gagal: boolean }) {
  return gagal ? (
    <EmptyState
      Icon={Database}
      variant="error"
      title="Gagal memuat"
      subtitle="Master penyulang wilayah Anda belum ada di perangkat ini. Hubungkan internet, lalu tunggu sinkronisasi selesai."
    />
  ) : (
    <EmptyState
      Icon={Zap}
      title="Belum ada penyulang"
      subtitle="Master penyulang untuk wilayah Anda masih kosong. Pengisiannya lewat menu Kelola Aset → Penyulang di web."
    />
  );
}
