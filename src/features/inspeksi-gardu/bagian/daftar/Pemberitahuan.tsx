import Zap from 'lucide-react-native/icons/zap';

import { EmptyState } from '@/components/daftar/EmptyState';
import { KabarSalinan, takTerbaca, useKeteranganKosong } from '@/components/daftar/KabarSalinan';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

import type { DaftarInspeksi } from '../../data/daftar';
import type { Tier } from '../../rekaman';

/** Says at the top of both tabs why the list may not be complete. */
export const Pemberitahuan = ({ daftar }: { daftar: DaftarInspeksi }) => (
  <KabarSalinan
    daftar={daftar}
    offline="Offline — menampilkan salinan terakhir di HP dan laporan yang belum terkirim."
  />
);

interface KosongProps {
  tier: Tier;
  daftar: DaftarInspeksi;
  periode: string;
  /** What to do when there are inspections, but none passes the filter. */
  saranFilter: string | false;
}

/** Stands for a list without rows: it is being read, filtered away, or really empty. Why it couldn't be read stands at the top. */
export function KosongInspeksi({ tier, daftar, periode, saranFilter }: KosongProps) {
  const keterangan = useKeteranganKosong(daftar, periode);
  if (daftar.memuat) return <KeadaanMemuat pesan="Memuat laporan…" />;
  if (saranFilter) return <EmptyState Icon={Zap} title="Tidak ada yang cocok" subtitle={saranFilter} />;
  if (takTerbaca(daftar)) return null;
  return <EmptyState Icon={Zap} title={`Belum ada laporan Inspeksi Gardu Tier\u00A0${tier}`} subtitle={keterangan} />;
}
