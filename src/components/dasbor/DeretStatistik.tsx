import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { TEPI } from '@/components/daftar/ukuran';
import { buatGaya } from '@/shared/ui/gaya';
import { perkiraanLebar, useSkalaHuruf } from '@/shared/ui/huruf';
import { useLebarAplikasi } from '@/shared/ui/KolomAplikasi';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { KartuDasbor } from './KartuDashboard';

/** One figure of a dashboard. With `onPress` it is a filter too. */
export interface ItemAngka {
  /** Distinct within one strip. */
  label: string;
  /** Already formatted. */
  nilai: string;
  aktif?: boolean;
  onPress?: () => void;
}

export function SelAngka(props: { item: ItemAngka; style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const { item, style, children } = props;
  const { label, nilai, aktif = false, onPress } = item;
  if (!onPress) return <View style={style}>{children}</View>;
  return (
    <Sentuh aria-label={`${label}: ${nilai}`} aria-selected={aktif} onPress={() => onPress()} style={style}>
      {children}
    </Sentuh>
  );
}

/**
 * Finds the largest font size, up to a given one, at which each of some texts fits its tile, where `jumlah` of them share the
 * width. A browser would cut them short instead.
 */
export function useUkuranMuat(jumlah: number) {
  const ruang = ((useLebarAplikasi() - 2 * TEPI) / jumlah - 7) / useSkalaHuruf();
  return (terbesar: number, ...teks: string[]) =>
    Math.min(terbesar, ...teks.map((satu) => ruang / perkiraanLebar(satu, 1)));
}

/** A strip of figures. Those that can be tapped are drawn stronger. */
export function DeretStatistik({ sel }: { sel: readonly ItemAngka[] }) {
  const gaya = gayaDeret(useWarna());
  const ukuranMuat = useUkuranMuat(sel.length);
  const fontSize = ukuranMuat(17, ...sel.map(({ nilai }) => nilai));
  return (
    <KartuDasbor style={gaya.deret}>
      {sel.map((item, index) => (
        <SelAngka key={index} item={item} style={[gaya.sel, index > 0 && gaya.bersekat, item.aktif && gaya.aktif]}>
          <Text
            warna={item.aktif ? 'aksen' : item.onPress ? 'teks' : 'sekunderLembut'}
            numberOfLines={1}
            adjustsFontSizeToFit
            style={[gaya.nilai, { fontSize }]}
          >
            {item.nilai}
          </Text>
          <Text
            warna={item.aktif ? 'aksen' : 'redup'}
            numberOfLines={1}
            adjustsFontSizeToFit
            style={[gaya.label, { fontSize: ukuranMuat(11, item.label) }]}
          >
            {item.label}
          </Text>
        </SelAngka>
      ))}
    </KartuDasbor>
  );
}

const gayaDeret = buatGaya((palet) =>
  StyleSheet.create({
    deret: { flexDirection: 'row', gap: 0, padding: 0 },
    sel: { flex: 1, minWidth: 0, alignItems: 'center', paddingHorizontal: 2, paddingVertical: 10 },
    bersekat: { borderLeftWidth: 1, borderLeftColor: palet.garisHalus },
    aktif: { backgroundColor: palet.aksenTint },
    nilai: { lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
    label: { lineHeight: 15, fontWeight: '500', letterSpacing: -0.1 },
  }),
);
