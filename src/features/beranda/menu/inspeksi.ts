import ClipboardCheck from 'lucide-react-native/icons/clipboard-check';
import Gauge from 'lucide-react-native/icons/gauge';
import Route from 'lucide-react-native/icons/route';

import { IDENTITAS } from '../warna';
import type { ItemKisi } from './kisi';

/** The patrols and the inspections of substations, which the menus of new reports and of modules both have. */
export const ITEM_INSPEKSI: readonly ItemKisi[] = [
  {
    key: 'inspeksi-rutin',
    Icon: Route,
    title: 'Inspeksi Tier 1',
    subtitle: 'Patroli visual per segmen JTM',
    ...IDENTITAS.biruLaut,
  },
  {
    key: 'inspeksi-tier-2',
    Icon: Gauge,
    title: 'Inspeksi Tier 2',
    subtitle: 'Pengukuran thermovision & partial discharge',
    ...IDENTITAS.ungu,
  },
  {
    key: 'inspeksi-gardu-tier-1',
    Icon: ClipboardCheck,
    title: 'Inspeksi Gardu Tier 1',
    pendek: 'Inspeksi Gardu T1',
    subtitle: 'Daftar periksa visual per gardu',
    ...IDENTITAS.bata,
  },
  {
    key: 'inspeksi-gardu-tier-2',
    Icon: Gauge,
    title: 'Inspeksi Gardu Tier 2',
    pendek: 'Inspeksi Gardu T2',
    subtitle: 'Thermovision & PD per komponen gardu',
    ...IDENTITAS.bataTua,
  },
];
