import Axe from 'lucide-react-native/icons/axe';
import BookOpen from 'lucide-react-native/icons/book-open';
import ChartColumn from 'lucide-react-native/icons/chart-column';
import ClipboardCheck from 'lucide-react-native/icons/clipboard-check';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import FileSearch from 'lucide-react-native/icons/file-search';
import LayoutDashboard from 'lucide-react-native/icons/layout-dashboard';
import Ruler from 'lucide-react-native/icons/ruler';
import Scale from 'lucide-react-native/icons/scale';
import Sparkles from 'lucide-react-native/icons/sparkles';
import Target from 'lucide-react-native/icons/target';
import TreePine from 'lucide-react-native/icons/tree-pine';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Wrench from 'lucide-react-native/icons/wrench';
import Zap from 'lucide-react-native/icons/zap';
import ZapOff from 'lucide-react-native/icons/zap-off';

import { canAccessModule } from '@/shared/auth/roles';
import type { Alamat } from '@/shared/ui/alamat';

import { IDENTITAS } from '../warna';
import { ITEM_INSPEKSI } from './inspeksi';
import { saringMenu, type BagianMenu, type TabelRute } from './kisi';

export const BAGIAN_MODUL: readonly BagianMenu[] = [
  {
    judul: 'Pantau',
    items: [
      {
        key: 'ringkasan',
        Icon: LayoutDashboard,
        title: 'Ringkasan',
        subtitle: 'Kondisi wilayah & yang perlu perhatian',
        ...IDENTITAS.biru,
      },
      {
        key: 'buku-penyulang',
        Icon: BookOpen,
        title: 'Buku Penyulang',
        subtitle: 'Satu penyulang: gangguan, temuan, pemeliharaan',
        ...IDENTITAS.biruLaut,
      },
      {
        key: 'gangguan',
        Icon: ZapOff,
        title: 'Gangguan Penyulang',
        subtitle: 'Kejadian trip & eviden',
        ...IDENTITAS.merahTua,
      },
      {
        key: 'rincian-inspeksi',
        Icon: FileSearch,
        title: 'Rincian Inspeksi',
        subtitle: 'Cakupan, temuan & patroli per penyulang',
        ...IDENTITAS.biruLaut,
      },
    ],
  },
  {
    judul: 'Temuan & Work Order',
    items: [
      { key: 'inspeksi', Icon: TriangleAlert, title: 'Temuan JTM/R', subtitle: 'Temuan jaringan', ...IDENTITAS.merah },
      { key: 'inspeksi-gardu', Icon: Zap, title: 'Temuan Gardu', subtitle: 'Temuan per gardu', ...IDENTITAS.jinggaTua },
      {
        key: 'wo-jaringan',
        Icon: ClipboardList,
        title: 'Work Order JTM/R',
        pendek: 'WO JTM/R',
        subtitle: 'Tugas ROW, P0 & har jaringan',
        ...IDENTITAS.nila,
      },
      {
        key: 'wo-gardu',
        Icon: ClipboardCheck,
        title: 'Work Order Gardu',
        pendek: 'WO Gardu',
        subtitle: 'Tugas har, ukur & imbang gardu',
        ...IDENTITAS.toskaTua,
      },
    ],
  },
  {
    judul: 'Inspeksi & Pengukuran',
    items: [
      ...ITEM_INSPEKSI,
      {
        key: 'pengukuran-gardu',
        Icon: ChartColumn,
        title: 'Pengukuran Gardu',
        subtitle: 'Beban puncak & tegangan',
        ...IDENTITAS.toska,
      },
    ],
  },
  {
    judul: 'Vegetasi / ROW',
    items: [
      { key: 'kms-row', Icon: Ruler, title: 'KMS ROW', subtitle: 'Rencana & realisasi KMS', ...IDENTITAS.biru },
      {
        key: 'eksekusi-row',
        Icon: TreePine,
        title: 'Eksekusi ROW',
        subtitle: 'Laporan tebang & pangkas',
        ...IDENTITAS.hijau,
      },
      {
        key: 'eksekusi-p0',
        Icon: Target,
        title: 'Eksekusi P0',
        subtitle: 'Titik prioritas + sub-ULP',
        ...IDENTITAS.merah,
      },
      {
        key: 'penebangan-ekstra',
        Icon: Axe,
        title: 'Penebangan Ekstra',
        pendek: 'Tebang Ekstra',
        subtitle: 'Tebang tambahan di luar rencana',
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
        subtitle: 'Balance beban trafo',
        ...IDENTITAS.merahJambu,
      },
    ],
  },
];

/** The entries that the menu opens itself. */
export const RUTE_LANGSUNG_MODUL: Partial<Record<string, { rute: Alamat; izin: string }>> = {
  'rincian-inspeksi': { rute: '/inspeksi-rutin/penyulang', izin: 'inspeksi-rutin' },
  'inspeksi-tier-2': { rute: '/inspeksi-tier-2', izin: 'inspeksi-tier-2' },
  'inspeksi-gardu-tier-1': { rute: '/inspeksi-gardu-laporan?tier=1', izin: 'inspeksi-gardu-laporan' },
  'inspeksi-gardu-tier-2': { rute: '/inspeksi-gardu-laporan?tier=2', izin: 'inspeksi-gardu-laporan' },
};

/** Where the other entries lead from the first screen. */
export const RUTE_MODUL: TabelRute = {
  ringkasan: '/ringkasan',
  'buku-penyulang': '/buku-penyulang',
  'eksekusi-row': '/eksekusi-row',
  'eksekusi-p0': '/eksekusi-p0',
  'kms-row': '/kms-row',
  'penebangan-ekstra': '/penebangan-ekstra',
  'pemeliharaan-jtmr': '/pemeliharaan-jtmr',
  'pemeliharaan-gardu': '/pemeliharaan-gardu',
  'penyeimbangan-gardu': '/penyeimbangan-gardu',
  'pengukuran-gardu': '/pengukuran-gardu',
  inspeksi: '/temuan',
  'inspeksi-gardu': '/temuan?objek=GARDU',
  'inspeksi-rutin': '/inspeksi-rutin',
  'wo-jaringan': '/wo-jtmr',
  'wo-gardu': '/wo-gardu',
  gangguan: '/gangguan',
};

export function menuModul(role: string | null | undefined): BagianMenu[] {
  return saringMenu(BAGIAN_MODUL, ({ key }) => !role || canAccessModule(role, RUTE_LANGSUNG_MODUL[key]?.izin ?? key));
}
