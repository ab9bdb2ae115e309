import Building from 'lucide-react-native/icons/building';
import CirclePlus from 'lucide-react-native/icons/circle-plus';
import PencilLine from 'lucide-react-native/icons/pencil-line';
import Route from 'lucide-react-native/icons/route';
import ToggleRight from 'lucide-react-native/icons/toggle-right';
import UtilityPole from 'lucide-react-native/icons/utility-pole';
import Zap from 'lucide-react-native/icons/zap';

import {
  AKSES_ASET_JTM,
  AKSES_ASET_PENYULANG,
  AKSES_ASET_PERALATAN,
  AKSES_ASET_TIANG,
  AKSES_KELOLA_ASET_JTM,
  INSPECTION_ROLES,
  OBSERVER_ROLES,
  PERAN_KELOLA_GARDU,
} from '@/shared/auth/roles';

import { IDENTITAS } from '../warna';
import { saringMenu, type BagianMenu, type ItemKisi, type TabelRute } from './kisi';

interface EntriAset extends ItemKisi {
  allowedRoles: readonly string[];
}

const PERAN_ASET_GARDU = [...OBSERVER_ROLES, ...INSPECTION_ROLES, 'HAR_KONSTRUKSI', 'YANTEK'];

export const BAGIAN_ASET: readonly BagianMenu<EntriAset>[] = [
  {
    judul: 'Aset Gardu',
    items: [
      {
        key: 'aset',
        Icon: Building,
        title: 'Aset Gardu',
        subtitle: 'Daftar aset gardu distribusi',
        ...IDENTITAS.biru,
        allowedRoles: PERAN_ASET_GARDU,
      },
      {
        key: 'update',
        Icon: PencilLine,
        title: 'Update Gardu Eksisting',
        pendek: 'Update Gardu',
        subtitle: 'Perbarui data aset yang sudah ada',
        ...IDENTITAS.jingga,
        allowedRoles: PERAN_KELOLA_GARDU,
      },
      {
        key: 'tambah',
        Icon: CirclePlus,
        title: 'Tambah Gardu Baru',
        pendek: 'Tambah Gardu',
        subtitle: 'Daftarkan aset gardu baru',
        ...IDENTITAS.hijau,
        allowedRoles: PERAN_KELOLA_GARDU,
      },
    ],
  },
  {
    judul: 'Aset Penyulang',
    items: [
      {
        key: 'penyulang',
        Icon: Zap,
        title: 'Aset Penyulang',
        subtitle: 'Penyulang, zona, dan segmen',
        ...IDENTITAS.ungu,
        allowedRoles: AKSES_ASET_PENYULANG,
      },
    ],
  },
  {
    judul: 'Aset JTM',
    items: [
      {
        key: 'jtm',
        Icon: Route,
        title: 'Aset JTM',
        subtitle: 'Jaringan tegangan menengah 20 kV',
        ...IDENTITAS.jinggaTua,
        allowedRoles: AKSES_ASET_JTM,
      },
      {
        key: 'jtm-tambah',
        Icon: CirclePlus,
        title: 'Tambah Line JTM',
        subtitle: 'Susun jalur baru dari tiang di peta',
        ...IDENTITAS.hijau,
        allowedRoles: AKSES_KELOLA_ASET_JTM,
      },
    ],
  },
  {
    judul: 'Aset Tiang',
    items: [
      {
        key: 'tiang',
        Icon: UtilityPole,
        title: 'Aset Tiang',
        subtitle: 'Tiang JTM dan JTR',
        ...IDENTITAS.kelabu,
        allowedRoles: AKSES_ASET_TIANG,
      },
      {
        key: 'tiang-tambah',
        Icon: CirclePlus,
        title: 'Tambah Tiang',
        subtitle: 'Tiang JTM/JTR baru dari GPS atau peta',
        ...IDENTITAS.hijau,
        allowedRoles: AKSES_KELOLA_ASET_JTM,
      },
    ],
  },
  {
    judul: 'Peralatan Jaringan',
    items: [
      {
        key: 'peralatan',
        Icon: ToggleRight,
        title: 'Peralatan Jaringan',
        pendek: 'Peralatan',
        subtitle: 'GI, GH, kubikel, LBS, recloser, FCO, FPI',
        ...IDENTITAS.unguTua,
        allowedRoles: AKSES_ASET_PERALATAN,
      },
    ],
  },
];

export const RUTE_ASET: TabelRute = {
  aset: '/gardu',
  penyulang: '/aset-penyulang',
  jtm: '/aset-jtm',
  tiang: '/aset-tiang',
  peralatan: '/aset-peralatan',
  update: '/gardu/update',
  tambah: '/gardu/tambah',
  'jtm-tambah': '/aset-jtm/editor',
  'tiang-tambah': '/aset-tiang/ubah',
};

export function menuAset(role: string | null | undefined): BagianMenu[] {
  return saringMenu(BAGIAN_ASET, ({ allowedRoles }) => !role || allowedRoles.includes(role));
}
