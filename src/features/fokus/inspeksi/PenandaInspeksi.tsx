import Gauge from 'lucide-react-native/icons/gauge';
import Route from 'lucide-react-native/icons/route';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Zap from 'lucide-react-native/icons/zap';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import type { Ikon } from '@/shared/ui/ikon';
import { warnaTransparan } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { SISI_FOTO_BARIS } from '../bagian/gaya';
import { warnaFokusTema, type WarnaFokus } from '../warna';
import { nadaInspeksi } from './marker';
import type { ItemAntreanInspeksi, JenisInspeksi } from './susun';

const IKON: Readonly<Record<JenisInspeksi, Ikon>> = {
  sesi: Route,
  segmen: Route,
  temuan: TriangleAlert,
  ukur: Gauge,
  gardu: Zap,
};

/** Stands in a row where there is no photo. */
export function PenandaInspeksi({ item }: { item: ItemAntreanInspeksi }) {
  const palet = useWarna();
  const warna = warnaFokusTema(palet)[nadaInspeksi(item)];
  const IkonItem = IKON[item.jenis];
  return (
    <View style={[gaya.ubin, { backgroundColor: warnaTransparan(warna, palet.gelap ? 0.15 : 0.1) }]}>
      <IkonItem size={20} color={warna} />
    </View>
  );
}

interface Penjelasan {
  Icon: Ikon;
  nada: WarnaFokus;
  teks: string;
}

const UKUR: Penjelasan = { Icon: Gauge, nada: 'amber', teks: 'Perlu diukur' };
const LEGENDA: readonly Penjelasan[] = [
  { Icon: Zap, nada: 'merah', teks: 'Gardu lewat' },
  { Icon: Route, nada: 'merah', teks: 'Segmen lewat' },
  { Icon: Route, nada: 'abu', teks: 'Belum pernah' },
];

/** What the colours on the map mean. */
export const LegendaInspeksi = memo(function LegendaInspeksi({ ukur }: { ukur: boolean }) {
  const tema = warnaFokusTema(useWarna());
  return (
    <View style={gaya.legenda}>
      {(ukur ? [UKUR, ...LEGENDA] : LEGENDA).map(({ Icon, nada, teks }) => (
        <View key={teks} style={gaya.penjelasan}>
          <Icon size={13} color={tema[nada]} />
          <Text variant="keterangan">{teks}</Text>
        </View>
      ))}
    </View>
  );
});

const gaya = StyleSheet.create({
  ubin: {
    width: SISI_FOTO_BARIS,
    height: SISI_FOTO_BARIS,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
  },
  legenda: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.lg, rowGap: spacing.xs },
  penjelasan: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
});
