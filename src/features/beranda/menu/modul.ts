import BookOpen from 'lucide-react-native/icons/book-open';
import ClipboardCheck from 'lucide-react-native/icons/clipboard-check';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import FileSearch from 'lucide-react-native/icons/file-search';
import LayoutDashboard from 'lucide-react-native/icons/layout-dashboard';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Zap from 'lucide-react-native/icons/zap';
import ZapOff from 'lucide-react-native/icons/zap-off';

import { canAccessModule } from '@/shared/auth/roles';
import { RUTE_KERJA } from '@/shared/schemas/modul';
import type { Alamat } from '@/shared/ui/alamat';

import { IDENTITAS } from '../warna';
import { ITEM_INSPEKSI } from './inspeksi';
import { saringMenu, TEMUAN_JTMR, type BagianMenu, type TabelRute } from './kisi';
import { itemLaporan } from './laporan';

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
      {
        key: 'inspeksi',
        Icon: TriangleAlert,
        title: 'Temuan JTM/R',
        pendek: TEMUAN_JTMR,
        subtitle: 'Temuan jaringan',
        ...IDENTITAS.merah,
      },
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
    items: [...ITEM_INSPEKSI, itemLaporan('pengukuran-gardu', 'Beban puncak & tegangan')],
  },
  {
    judul: 'Vegetasi / ROW',
    items: [
      itemLaporan('kms-row', 'Rencana & realisasi KMS'),
      itemLaporan('eksekusi-row', 'Laporan tebang & pangkas'),
      itemLaporan('eksekusi-p0', 'Titik prioritas + sub-ULP'),
      itemLaporan('penebangan-ekstra', 'Tebang tambahan di luar rencana'),
    ],
  },
  {
    judul: 'Pemeliharaan',
    items: [
      itemLaporan('pemeliharaan-jtmr', 'Har jaringan tegangan menengah & rendah'),
      itemLaporan('pemeliharaan-gardu', 'Har-gardu distribusi'),
      itemLaporan('penyeimbangan-gardu', 'Balance beban trafo'),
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
  ...Object.fromEntries(RUTE_KERJA.map((rute) => [rute, `/${rute}` as const])),
  ringkasan: '/ringkasan',
  'buku-penyulang': '/buku-penyulang',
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
