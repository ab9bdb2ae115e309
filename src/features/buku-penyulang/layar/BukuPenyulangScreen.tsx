import BookOpen from 'lucide-react-native/icons/book-open';
import type { ReactNode } from 'react';

import { EmptyState } from '@/components/daftar/EmptyState';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { canAccessModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';

import { usePilihanTersimpan } from '../data';
import { LayarBuku } from './LayarBuku';

/** All about one feeder, for leaders. It opens on what they have read last. */
export function BukuPenyulangScreen() {
  const { id = '', role } = useAuth((auth) => auth.user) ?? {};
  const { awal, siap, simpan } = usePilihanTersimpan(id);
  if (!canAccessModule(role, 'buku-penyulang')) {
    return (
      <TanpaBuku>
        <EmptyState Icon={BookOpen} title="Belum tersedia untuk peran Anda" />
      </TanpaBuku>
    );
  }
  if (!siap) {
    return (
      <TanpaBuku>
        <KeadaanMemuat />
      </TanpaBuku>
    );
  }
  return <LayarBuku key={id} awal={awal} simpan={simpan} />;
}

function TanpaBuku({ children }: { children: ReactNode }) {
  return (
    <LayarKaca header={<LayarHeader judul="Buku Penyulang" />}>
      <StatusBarTema />
      <JarakKaca>{children}</JarakKaca>
    </LayarKaca>
  );
}
