import LayoutDashboard from 'lucide-react-native/icons/layout-dashboard';
import ListChecks from 'lucide-react-native/icons/list-checks';
import { StyleSheet, View } from 'react-native';

import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import type { Ikon } from '@/shared/ui/ikon';
import { teksDiAtas, warnaTransparan } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { HITAM, PUTIH } from '@/shared/ui/warna';

import { JARAK, RADIUS_KARTU, TEPI, useLebarTeks } from './ukuran';

export interface NamaTab {
  key: string;
  label: string;
  /** Is left out where the tabs are too narrow for it. */
  Icon?: Ikon;
  /** Stands in a badge behind the label while it is above 0. */
  jumlah?: number;
}

/** The two tabs that nearly every list has. */
export const TAB_DASHBOARD: NamaTab = { key: 'dashboard', label: 'Dashboard', Icon: LayoutDashboard };
export const TAB_REKAP: NamaTab = { key: 'rekap', label: 'Rekap Data', Icon: ListChecks };

interface Props {
  semua: readonly NamaTab[];
  tab: string;
  onChange: (key: string) => void;
  /** The fill of the selected tab. */
  aksen?: string;
}

/** With its share of the gaps, what a tab needs for an icon, its label and a count. */
const LEBAR_BERIKON = 110;

/** Filled tabs of equal width. Four with a count each fit a screen of 360 points. */
export function TabBar({ semua, tab, onChange, aksen }: Props) {
  const palet = useWarna();
  const gaya = gayaTab(palet);
  const rapat = semua.length > 3;
  const berikon = useLebarTeks() / semua.length >= LEBAR_BERIKON && !rapat;
  return (
    <View role="tablist" style={[gaya.bilah, rapat && gaya.bilahRapat]}>
      {semua.map(({ key, label, Icon, jumlah = 0 }) => {
        const aktif = key === tab;
        const color = aktif ? palet.teksDiAksen : palet.sekunderLembut;
        const latarJumlah = aktif ? warnaTransparan(HITAM, 0.2) : palet.kuning[600];
        return (
          <Sentuh
            key={key}
            role="tab"
            aria-selected={aktif}
            onPress={() => onChange(key)}
            style={[
              gaya.tab,
              semua.length > 2 && gaya.tabSempit,
              rapat && gaya.tabRapat,
              aktif && { backgroundColor: aksen ?? palet.aksenIsi },
            ]}
          >
            {Icon && berikon && <Icon size={16} color={color} />}
            <Text
              variant="label"
              numberOfLines={1}
              mengecil
              style={[gaya.label, rapat && gaya.labelRapat, aktif && gaya.tebal, { color }]}
            >
              {label}
            </Text>
            {jumlah > 0 && (
              <Lencana
                label={String(jumlah)}
                warna={aktif ? PUTIH : teksDiAtas(palet.kuning[600])}
                style={[gaya.lencana, rapat && gaya.lencanaRapat, { backgroundColor: latarJumlah }]}
              />
            )}
          </Sentuh>
        );
      })}
    </View>
  );
}

const gayaTab = buatGaya((palet) =>
  StyleSheet.create({
    bilah: { flexDirection: 'row', gap: spacing.sm, paddingHorizontal: TEPI, paddingBottom: JARAK },
    tab: {
      flex: 1,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.sm,
      height: 40,
      borderRadius: RADIUS_KARTU,
      // It also stands out on a plain screen, outside a header.
      backgroundColor: palet.gelap ? warnaTransparan(PUTIH, 0.07) : warnaTransparan(palet.slate[900], 0.05),
    },
    // So a tab of 81 points holds "Segmen" with a count of three digits.
    bilahRapat: { gap: spacing.xs },
    tabSempit: { gap: spacing.xs },
    tabRapat: { gap: 2 },
    label: { flexShrink: 1 },
    labelRapat: { fontSize: 12 },
    // With one digit it is still round.
    lencana: { minWidth: 21, paddingHorizontal: spacing.sm },
    lencanaRapat: { paddingHorizontal: spacing.xs },
    tebal: { fontWeight: '700' },
  }),
);
