import type { Href } from 'expo-router';

import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import type { Ikon } from '@/shared/ui/ikon';
import { KeadaanKosong } from '@/shared/ui/Keadaan';

interface LayarTanpaAksesProps {
  /** The title of the screen that this role may not see. */
  layar: string;
  kembaliKe?: Href;
  latar?: string;
  Icon: Ikon;
  judul?: string;
  pesan: string;
}

/** Stands in for a screen that isn't for this role. Nothing is read for it. */
export function LayarTanpaAkses({ layar, kembaliKe, latar, judul = 'Tidak ada akses', ...isi }: LayarTanpaAksesProps) {
  return (
    <LayarKaca latar={latar} header={<LayarHeader judul={layar} kembaliKe={kembaliKe} />}>
      <JarakKaca>
        <KeadaanKosong judul={judul} {...isi} />
      </JarakKaca>
    </LayarKaca>
  );
}
