import Scale from 'lucide-react-native/icons/scale';
import Sparkles from 'lucide-react-native/icons/sparkles';

import { usePeriode } from '@/components/daftar/use-periode';
import { DaftarLaporan } from '@/components/laporan/daftar/DaftarLaporan';
import type { Rekap } from '@/components/laporan/daftar/rekap';
import { useDaftarLaporan } from '@/components/laporan/daftar/use-daftar-laporan';
import { teksEksekutor } from '@/shared/dashboard/status-laporan';

import { DasborSeimbang } from '../bagian/DasborSeimbang';
import { alamatBaris, fotoPenyeimbangan, judulBaris, teksUnbalance, type BarisSeimbang } from '../daftar';
import { penyeimbanganGarduApi } from '../data';

const REKAP: Rekap<BarisSeimbang> = {
  isi: (row) => ({
    judul: judulBaris(row),
    alamat: alamatBaris(row),
    teks: teksUnbalance(row),
    catatan: teksEksekutor(row.eksekutor),
  }),
  foto: { alamat: fotoPenyeimbangan, Icon: Scale },
  filter: { dimensions: ['up3', 'ulp'] },
  kosong: { Icon: Sparkles, teks: 'Belum ada laporan Penyeimbangan Gardu pada periode yang dipilih' },
};

/** The balancing reports of a period, as a dashboard and as a list. */
export function PenyeimbanganGarduScreen() {
  const periode = usePeriode('BULAN_INI');
  const daftar = useDaftarLaporan('penyeimbangan_gardu', penyeimbanganGarduApi, periode);
  return (
    <DaftarLaporan
      judul="Penyeimbangan Gardu"
      daftar={daftar}
      dasbor={<DasborSeimbang daftar={daftar} />}
      rekap={REKAP}
    />
  );
}
