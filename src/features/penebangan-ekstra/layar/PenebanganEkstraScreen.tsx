import TreePine from 'lucide-react-native/icons/tree-pine';

import { usePeriode } from '@/components/daftar/use-periode';
import { Sebaran, type Kolom } from '@/components/dasbor/Sebaran';
import { DaftarLaporan } from '@/components/laporan/daftar/DaftarLaporan';
import { DasborLaporan } from '@/components/laporan/daftar/DasborLaporan';
import type { Rekap } from '@/components/laporan/daftar/rekap';
import { useDaftarLaporan, type Daftar } from '@/components/laporan/daftar/use-daftar-laporan';
import {
  KOLOM_LAP,
  KOLOM_SLS,
  useDasborLaporan,
  type OpsiDasbor,
} from '@/components/laporan/daftar/use-dasbor-laporan';
import { DIMENSI_BAKU } from '@/shared/dashboard/rekap-filter';
import { dimensiAda } from '@/shared/dashboard/saring';
import { teksEksekutor } from '@/shared/dashboard/status-laporan';
import { PHOTO_WIDTH } from '@/shared/foto/alamat';
import { ulpBesar } from '@/shared/laporan/baris-daftar';
import { useWarna } from '@/shared/ui/tema';
import { fmtAngka } from '@/shared/util/angka';
import { namaKata } from '@/shared/util/teks';

import { jumlahPohon, pickThumbnail, ringkasPohon, type BarisTebang } from '../aturan';
import { penebanganEkstraApi } from '../data';

const DASBOR: OpsiDasbor<BarisTebang> = {
  ulp: ulpBesar,
  subUlp: (row) => row.subUlp,
  ukuran: { nilai: jumlahPohon, satuan: 'pohon', perHari: 'Pohon/hari' },
  dimensi: [
    { key: 'diameter', label: 'Diameter', nilai: (row) => row.diameter },
    dimensiAda({ pohon: ['Pohon > 0', jumlahPohon] }),
  ],
};

const KOLOM: Kolom<BarisTebang>[] = [{ judul: 'Pohon', nilai: jumlahPohon }, KOLOM_LAP, KOLOM_SLS];
const TAB_DIAMETER = ['diameter'];

const REKAP: Rekap<BarisTebang> = {
  isi: (row) => ({
    judul: row.segmen || row.zona || '—',
    teks: ringkasPohon(row),
    catatan: teksEksekutor(row.eksekutor),
  }),
  foto: {
    alamat: (row, untuk, antre) => pickThumbnail(row, untuk === 'baris' ? PHOTO_WIDTH.LIST : PHOTO_WIDTH.TILE, antre),
  },
  nama: namaKata,
  filter: { dimensions: [...DIMENSI_BAKU, 'diameter'] },
  kosong: { Icon: TreePine, teks: 'Tap tombol + di beranda untuk buat laporan Penebangan Ekstra pertama.' },
};

function DasborTebang({ daftar }: { daftar: Daftar<BarisTebang> }) {
  const d = useDasborLaporan(daftar, DASBOR);
  return (
    <DasborLaporan d={d} kpi={[{ label: 'Pohon', nilai: fmtAngka(d.total(jumlahPohon)), ...d.saklar('ada', 'pohon') }]}>
      <Sebaran d={d} kolom={KOLOM} tab={d.tabUnit} />
      <Sebaran d={d} kolom={KOLOM} tab={TAB_DIAMETER} judul="DIAMETER" />
    </DasborLaporan>
  );
}

/** The trees that were felled beyond the plan in a period, as a dashboard and as a list. */
export function PenebanganEkstraScreen() {
  const { kuning } = useWarna();
  const periode = usePeriode('BULAN_INI');
  const daftar = useDaftarLaporan('penebangan_ekstra', penebanganEkstraApi, periode);
  return (
    <DaftarLaporan
      judul="Penebangan Ekstra"
      daftar={daftar}
      aksenFab={kuning[700]}
      dasbor={<DasborTebang daftar={daftar} />}
      rekap={REKAP}
    />
  );
}
