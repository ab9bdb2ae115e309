import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';

import { useJumlahGagalInspeksi } from '../../data/status-kirim';

/** Tells of patrols that the server has refused. They stay on the phone until somebody sees to them. */
export function PeringatanKirimGagal() {
  const jumlah = useJumlahGagalInspeksi();
  const buka = useBukaSekali();
  if (jumlah === 0) return null;
  return (
    <Sentuh onPress={() => buka('/sync-status')}>
      <KotakPesan
        nada="pending"
        pesan={`${jumlah} kiriman Inspeksi Penyulang ditolak server dan masih tersimpan di HP. Ketuk untuk melihat alasannya dan mencoba lagi.`}
      />
    </Sentuh>
  );
}
