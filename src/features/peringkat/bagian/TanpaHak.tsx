import Trophy from 'lucide-react-native/icons/trophy';

import { EmptyState } from '@/components/daftar/EmptyState';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';

export function TanpaHak() {
  return (
    <LayarKaca header={<LayarHeader judul="Penilaian Kinerja" kembaliKe="/" />}>
      <StatusBarTema />
      <JarakKaca>
        <EmptyState Icon={Trophy} title="Belum tersedia untuk peran Anda" />
      </JarakKaca>
    </LayarKaca>
  );
}
