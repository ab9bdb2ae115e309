import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Zap from 'lucide-react-native/icons/zap';

import { canCreateInModule } from '@/shared/auth/roles';
import type { DraftModuleKey } from '@/shared/form/draft-id';
import { RUTE_KERJA, type RuteKerja } from '@/shared/schemas/modul';
import type { Alamat } from '@/shared/ui/alamat';

import { IDENTITAS } from '../warna';
import { ITEM_INSPEKSI } from './inspeksi';
import { saringMenu, TEMUAN_JTMR, type BagianMenu, type TabelRute } from './kisi';
import { itemLaporan } from './laporan';

/** Reports that this menu knows by a key of its own. */
const KUNCI_SENDIRI: Partial<Record<RuteKerja, string>> = { 'eksekusi-row': 'row', 'eksekusi-p0': 'p0' };

export const BAGIAN_LAPORAN_BARU: readonly BagianMenu[] = [
  {
    judul: 'Inspeksi & Pengukuran',
    items: [
      {
        key: 'temuan',
        Icon: TriangleAlert,
        title: 'Temuan JTM/R',
        pendek: TEMUAN_JTMR,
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
      itemLaporan('pengukuran-gardu', 'Beban puncak & tegangan (WBP/LWBP)'),
    ],
  },
  {
    judul: 'Vegetasi / ROW',
    items: [
      itemLaporan('kms-row', 'Rencana & realisasi KMS ROW'),
      itemLaporan('eksekusi-row', 'Penebangan / pemangkasan vegetasi', 'row'),
      itemLaporan('eksekusi-p0', 'Titik prioritas + sub-ULP', 'p0'),
      itemLaporan('penebangan-ekstra', 'Tebang tambahan di luar rencana rutin'),
    ],
  },
  {
    judul: 'Pemeliharaan',
    items: [
      itemLaporan('pemeliharaan-jtmr', 'Har jaringan tegangan menengah & rendah'),
      itemLaporan('pemeliharaan-gardu', 'Har-gardu distribusi'),
      itemLaporan('penyeimbangan-gardu', 'Balance beban trafo (arus & tegangan)'),
    ],
  },
];

/** The entries that keep drafts, by their keys in this menu, with the module that keeps them. */
export const KUNCI_DRAF_LAPORAN: Readonly<Record<string, DraftModuleKey>> = {
  ...Object.fromEntries(RUTE_KERJA.map((rute) => [KUNCI_SENDIRI[rute] ?? rute, rute])),
  temuan: 'temuan',
};

/** The key under which the right to create is asked. Outages have no tile, but other screens ask for them. */
const IZIN_BUAT_LAPORAN: Partial<Record<string, string>> = {
  ...KUNCI_DRAF_LAPORAN,
  'temuan-gardu': 'inspeksi-gardu',
  'inspeksi-rutin': 'inspeksi-rutin',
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
  ...Object.fromEntries(Object.entries(KUNCI_DRAF_LAPORAN).map(([key, modul]) => [key, `/${modul}/create` as const])),
  'temuan-gardu': '/temuan/create?objek=GARDU',
  'inspeksi-rutin': '/inspeksi-rutin',
  gangguan: '/gangguan/create',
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
