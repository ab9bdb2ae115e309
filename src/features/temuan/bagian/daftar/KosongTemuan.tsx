import TriangleAlert from 'lucide-react-native/icons/triangle-alert';

import { KosongPeriode } from '@/components/daftar/KosongPeriode';

/** Stands for the findings of a period when the phone has none to show. */
export const KosongTemuan = ({ terjawab }: { terjawab: boolean }) => (
  <KosongPeriode
    Icon={TriangleAlert}
    judul="Belum ada data"
    teks="Belum ada temuan pada periode ini."
    terjawab={terjawab}
  />
);
