import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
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

/** A strip of figures. Those that can be tapped are drawn stronger. */
export function DeretStatistik({ sel }: { sel: readonly ItemAngka[] }) {
  const gaya = gayaDeret(useWarna());
  return (
    <KartuDasbor style={gaya.deret}>
      {sel.map((item, index) => (
        <SelAngka key={index} item={item} style={[gaya.sel, index > 0 && gaya.bersekat, item.aktif && gaya.aktif]}>
          <Text
            warna={item.aktif ? 'aksen' : item.onPress ? 'teks' : 'sekunderLembut'}
            numberOfLines={1}
            adjustsFontSizeToFit
            style={gaya.nilai}
          >
            {item.nilai}
          </Text>
          <Text warna={item.aktif ? 'aksen' : 'redup'} numberOfLines={1} adjustsFontSizeToFit style={gaya.label}>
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
    nilai: { fontSize: 17, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'] },
    label: { fontSize: 11, lineHeight: 15, fontWeight: '500' },
  }),
);
