import TriangleAlert from 'lucide-react-native/icons/triangle-alert';

import { EmptyState } from '@/components/daftar/EmptyState';
import { useBisaTanya } from '@/shared/auth/use-bisa-tanya';

interface KosongTemuanProps {
  /** The server has answered. Until then nobody knows whether the period has findings. */
  terjawab: boolean;
}

/** Stands for the findings of a period when the phone has none to show. Why they couldn't be read stands in the header. */
export function KosongTemuan({ terjawab }: KosongTemuanProps) {
  const terhubung = useBisaTanya();
  if (terhubung && !terjawab) return null;
  return (
    <EmptyState
      Icon={TriangleAlert}
      title="Belum ada data"
      subtitle={
        terhubung
          ? 'Belum ada temuan pada periode ini.'
          : 'Anda sedang offline — data akan muncul setelah koneksi kembali'
      }
      variant={terhubung ? 'default' : 'error'}
    />
  );
}
