import Axe from 'lucide-react-native/icons/axe';
import ChartColumn from 'lucide-react-native/icons/chart-column';
import Ruler from 'lucide-react-native/icons/ruler';
import Scale from 'lucide-react-native/icons/scale';
import Sparkles from 'lucide-react-native/icons/sparkles';
import Target from 'lucide-react-native/icons/target';
import TreePine from 'lucide-react-native/icons/tree-pine';
import Wrench from 'lucide-react-native/icons/wrench';

import { NAMA_LAPORAN, type RuteKerja } from '@/shared/schemas/modul';

import { IDENTITAS } from '../warna';
import type { ItemKisi } from './kisi';

/** How the reports of field work are known in both menus. */
const TAMPILAN: Readonly<Record<RuteKerja, Pick<ItemKisi, 'Icon' | 'color' | 'bg' | 'pendek'> & { title?: string }>> = {
  'eksekusi-row': { Icon: TreePine, ...IDENTITAS.hijau },
  'eksekusi-p0': { Icon: Target, ...IDENTITAS.merah },
  'kms-row': { Icon: Ruler, ...IDENTITAS.biru },
  'penebangan-ekstra': { Icon: Axe, pendek: 'Tebang Ekstra', ...IDENTITAS.cokelat },
  'pemeliharaan-jtmr': {
    Icon: Sparkles,
    title: 'Pemeliharaan JTM & JTR',
    pendek: 'Har JTM & JTR',
    ...IDENTITAS.unguMuda,
  },
  'pemeliharaan-gardu': { Icon: Wrench, pendek: 'Har Gardu', ...IDENTITAS.jingga },
  'pengukuran-gardu': { Icon: ChartColumn, ...IDENTITAS.toska },
  'penyeimbangan-gardu': { Icon: Scale, pendek: 'Imbang Gardu', ...IDENTITAS.merahJambu },
};

/** The entry of a report in a menu, which explains it in its own words, and may know it by another key. */
export const itemLaporan = (rute: RuteKerja, subtitle: string, key: string = rute): ItemKisi => ({
  key,
  title: NAMA_LAPORAN[rute],
  subtitle,
  ...TAMPILAN[rute],
});
