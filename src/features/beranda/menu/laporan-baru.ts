import Axe from 'lucide-react-native/icons/axe';
import ChartColumn from 'lucide-react-native/icons/chart-column';
import Ruler from 'lucide-react-native/icons/ruler';
import Scale from 'lucide-react-native/icons/scale';
import Sparkles from 'lucide-react-native/icons/sparkles';
import Target from 'lucide-react-native/icons/target';
import TreePine from 'lucide-react-native/icons/tree-pine';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Wrench from 'lucide-react-native/icons/wrench';
import Zap from 'lucide-react-native/icons/zap';

import { canCreateInModule } from '@/shared/auth/roles';
import type { DraftModuleKey } from '@/shared/form/draft-id';
import type { Alamat } from '@/shared/ui/alamat';

import { IDENTITAS } from '../warna';
import { ITEM_INSPEKSI } from './inspeksi';
import { saringMenu, type BagianMenu, type TabelRute } from './kisi';

export const BAGIAN_LAPORAN_BARU: readonly BagianMenu[] = [
  {
    judul: 'Inspeksi & Pengukuran',
    items: [
      {
        key: 'temuan',
        Icon: TriangleAlert,
        title: 'Temuan JTM/R',
        subtitle: 'Laporkan temuan/gangguan di jaringan',
        ...IDENTITAS.merah,
      },
      {
        key: 'temuan-gardu',
        Icon: Zap,
        title: 'Temuan Gardu',
        subtitle: 'Laporkan temuan pada satu gardu',
        ...IDENTITAS.jinggaTua,
      },
      ...ITEM_INSPEKSI,
      {
        key: 'pengukuran-gardu',
        Icon: ChartColumn,
        title: 'Pengukuran Gardu',
        subtitle: 'Beban puncak & tegangan (WBP/LWBP)',
        ...IDENTITAS.toska,
      },
    ],
  },
  {
    judul: 'Vegetasi / ROW',
    items: [
      { key: 'kms-row', Icon: Ruler, title: 'KMS ROW', subtitle: 'Rencana & realisasi KMS ROW', ...IDENTITAS.biru },
      {
        key: 'row',
        Icon: TreePine,
        title: 'Eksekusi ROW',
        subtitle: 'Penebangan / pemangkasan vegetasi',
        ...IDENTITAS.hijau,
      },
      { key: 'p0', Icon: Target, title: 'Eksekusi P0', subtitle: 'Titik prioritas + sub-ULP', ...IDENTITAS.merah },
      {
        key: 'penebangan-ekstra',
        Icon: Axe,
        title: 'Penebangan Ekstra',
        pendek: 'Tebang Ekstra',
        subtitle: 'Tebang tambahan di luar rencana rutin',
        ...IDENTITAS.cokelat,
      },
    ],
  },
  {
    judul: 'Pemeliharaan',
    items: [
      {
        key: 'pemeliharaan-jtmr',
        Icon: Sparkles,
        title: 'Pemeliharaan JTM & JTR',
        pendek: 'Har JTM & JTR',
        subtitle: 'Har jaringan tegangan menengah & rendah',
        ...IDENTITAS.unguMuda,
      },
      {
        key: 'pemeliharaan-gardu',
        Icon: Wrench,
        title: 'Pemeliharaan Gardu',
        pendek: 'Har Gardu',
        subtitle: 'Har-gardu distribusi',
        ...IDENTITAS.jingga,
      },
      {
        key: 'penyeimbangan-gardu',
        Icon: Scale,
        title: 'Penyeimbangan Gardu',
        pendek: 'Imbang Gardu',
        subtitle: 'Balance beban trafo (arus & tegangan)',
        ...IDENTITAS.merahJambu,
      },
    ],
  },
];

/** The key under which the right to create is asked. Outages have no tile, but other screens ask for them. */
const IZIN_BUAT_LAPORAN: Partial<Record<string, string>> = {
  temuan: 'temuan',
  'temuan-gardu': 'inspeksi-gardu',
  'inspeksi-rutin': 'inspeksi-rutin',
  'pengukuran-gardu': 'pengukuran-gardu',
  'kms-row': 'kms-row',
  row: 'eksekusi-row',
  p0: 'eksekusi-p0',
  'penebangan-ekstra': 'penebangan-ekstra',
  'pemeliharaan-jtmr': 'pemeliharaan-jtmr',
  'pemeliharaan-gardu': 'pemeliharaan-gardu',
  'penyeimbangan-gardu': 'penyeimbangan-gardu',
  gangguan: 'gangguan',
};

/** The entries that the menu opens itself. */
export const RUTE_LANGSUNG_LAPORAN: Partial<Record<string, { rute: Alamat; izin: string }>> = {
  'inspeksi-tier-2': { rute: '/inspeksi-tier-2', izin: 'inspeksi-tier-2' },
  'inspeksi-gardu-tier-1': { rute: '/inspeksi-gardu-laporan/catat?tier=1', izin: 'inspeksi-gardu-laporan' },
  'inspeksi-gardu-tier-2': { rute: '/inspeksi-gardu-laporan/catat?tier=2', izin: 'inspeksi-gardu-laporan' },
};

/** Where the other entries lead from the first screen. */
export const RUTE_BUAT_LAPORAN: TabelRute = {
  row: '/eksekusi-row/create',
  p0: '/eksekusi-p0/create',
  'kms-row': '/kms-row/create',
  'penebangan-ekstra': '/penebangan-ekstra/create',
  'pemeliharaan-jtmr': '/pemeliharaan-jtmr/create',
  'pemeliharaan-gardu': '/pemeliharaan-gardu/create',
  'penyeimbangan-gardu': '/penyeimbangan-gardu/create',
  'pengukuran-gardu': '/pengukuran-gardu/create',
  temuan: '/temuan/create',
  'temuan-gardu': '/temuan/create?objek=GARDU',
  'inspeksi-rutin': '/inspeksi-rutin',
  gangguan: '/gangguan/create',
};

export const KUNCI_DRAF_LAPORAN: Readonly<Record<string, DraftModuleKey>> = {
  row: 'eksekusi-row',
  p0: 'eksekusi-p0',
  temuan: 'temuan',
  'kms-row': 'kms-row',
  'penebangan-ekstra': 'penebangan-ekstra',
  'pemeliharaan-jtmr': 'pemeliharaan-jtmr',
  'pemeliharaan-gardu': 'pemeliharaan-gardu',
  'penyeimbangan-gardu': 'penyeimbangan-gardu',
  'pengukuran-gardu': 'pengukuran-gardu',
};

export function bolehBuatLaporan(role: string | null | undefined, key: string): boolean {
  return !role || canCreateInModule(role, IZIN_BUAT_LAPORAN[key] ?? '');
}

/** The kinds of report that a role may start, of those that the caller wants to offer. */
export function menuLaporanBaru(role: string | null | undefined, hanya?: readonly string[]): BagianMenu[] {
  return saringMenu(BAGIAN_LAPORAN_BARU, ({ key }) => {
    if (hanya && !hanya.includes(key)) return false;
    const langsung = RUTE_LANGSUNG_LAPORAN[key];
    return role && langsung ? canCreateInModule(role, langsung.izin) : bolehBuatLaporan(role, key);
  });
}
