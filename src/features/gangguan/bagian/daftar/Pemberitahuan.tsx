import ZapOff from 'lucide-react-native/icons/zap-off';

import { EmptyState } from '@/components/daftar/EmptyState';
import { KabarSalinan, takTerbaca, useKeteranganKosong } from '@/components/daftar/KabarSalinan';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

import type { DaftarGangguan } from '../../data/daftar';

/** Says at the top of each tab why the list may not be complete. */
export const Pemberitahuan = ({ daftar }: { daftar: DaftarGangguan }) => (
  <KabarSalinan
    daftar={daftar}
    offline="Offline — menampilkan salinan terakhir di HP dan catatan yang belum terkirim."
  />
);

interface KosongGangguanProps {
  daftar: DaftarGangguan;
  periode: string;
  /** What to do when there are outages, but none passes the filter. */
  saranFilter: string;
}

/** Stands for a list without rows: it is being read, filtered away, or really empty. Why it couldn't be read stands at the top. */
export function KosongGangguan({ daftar, periode, saranFilter }: KosongGangguanProps) {
  const keterangan = useKeteranganKosong(daftar, periode);
  if (daftar.memuat) return <KeadaanMemuat pesan="Memuat kejadian…" />;
  if (daftar.rows.length > 0) return <EmptyState Icon={ZapOff} title="Tidak ada yang cocok" subtitle={saranFilter} />;
  if (takTerbaca(daftar)) return null;
  return <EmptyState Icon={ZapOff} title="Belum ada kejadian gangguan" subtitle={keterangan} />;
}
