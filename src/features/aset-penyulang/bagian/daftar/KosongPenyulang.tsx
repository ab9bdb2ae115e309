import Database from 'lucide-react-native/icons/database';
import Zap from 'lucide-react-native/icons/zap';

import { EmptyState } from '@/components/daftar/EmptyState';

/** Stands in the place of the feeders. A phone that has never got the master data knows nothing about the area. */
export function KosongPenyulang({ gagal }: { gagal: boolean }) {
  return gagal ? (
    <EmptyState
      Icon={Database}
      variant="error"
      title="Gagal memuat"
      subtitle="Master penyulang belum pernah diunduh ke perangkat ini. Hubungkan internet, lalu tunggu sinkronisasi selesai."
    />
  ) : (
    <EmptyState
      Icon={Zap}
      title="Belum ada penyulang"
      subtitle="Master penyulang untuk wilayah Anda masih kosong. Pengisiannya lewat menu Kelola Aset → Penyulang di web."
    />
  );
}
