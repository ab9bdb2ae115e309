import CheckCheck from 'lucide-react-native/icons/check-check';
import { memo, useRef, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Swipeable, { type SwipeableMethods } from 'react-native-gesture-handler/ReanimatedSwipeable';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import type { ItemTampil } from '../susunan';
import type { AksiBaris } from '../use-aksi-notifikasi';
import { BarisGrup, BarisNotif } from './BarisNotif';
import { gayaKerangka } from './Kerangka';

interface BarisTampilProps extends AksiBaris {
  item: ItemTampil;
  /** The rows of one day make one card. */
  pertama: boolean;
  terakhir: boolean;
  sekarang: number;
  status?: string;
}

export const BarisTampil = memo(function BarisTampil(props: BarisTampilProps) {
  const { item, pertama, terakhir, sekarang, status, onPress, onGrup, onAlihGrup, onBaca } = props;
  const kerangka = gayaKerangka(useWarna());
  const belum = (item.tipe === 'grup' ? item.items : [item.n]).filter((n) => !n.dibaca);
  return (
    <View style={[kerangka.kartu, pertama && kerangka.atas, terakhir && kerangka.bawah]}>
      {!pertama && <View style={kerangka.garis} />}
      {/* The list uses a row again for another notice, which must not take over a swipe. */}
      <GeserDibaca key={item.key} aktif={belum.length > 0} onBaca={() => onBaca(belum)}>
        {item.tipe === 'grup' ? (
          <BarisGrup
            items={item.items}
            terbuka={item.terbuka}
            sekarang={sekarang}
            onPress={() => onGrup(item.key, item.items)}
            onAlih={() => onAlihGrup(item.key)}
          />
        ) : (
          <BarisNotif
            n={item.n}
            anak={item.dalamGrup}
            sekarang={sekarang}
            status={status}
            onPress={() => onPress(item.n)}
          />
        )}
      </GeserDibaca>
    </View>
  );
});

/** A swipe to the left marks as read. The row never stays open. */
function GeserDibaca({ aktif, onBaca, children }: { aktif: boolean; onBaca: () => void; children: ReactNode }) {
  const { aksenIsi, teksDiAksen, permukaan } = useWarna();
  const baris = useRef<SwipeableMethods>(null);
  if (!aktif) return children;
  return (
    <Swipeable
      ref={baris}
      friction={2}
      rightThreshold={56}
      overshootRight={false}
      childrenContainerStyle={{ backgroundColor: permukaan }}
      renderRightActions={() => (
        <View aria-hidden style={[gaya.panel, { backgroundColor: aksenIsi }]}>
          <CheckCheck size={18} color={teksDiAksen} />
          <Text variant="label" warna="teksDiAksen">
            Dibaca
          </Text>
        </View>
      )}
      onSwipeableWillOpen={() => {
        onBaca();
        baris.current?.close();
      }}
    >
      {children}
    </Swipeable>
  );
}

const gaya = StyleSheet.create({ panel: { width: 84, alignItems: 'center', justifyContent: 'center', gap: 2 } });
