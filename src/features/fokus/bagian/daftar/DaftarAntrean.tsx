import { useDeferredValue, useLayoutEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { MAKS_BARIS_ANTREAN } from '../../aturan';
import { useTahanSorot } from '../lembar/konteks';

/** Fill the screen. The other rows are drawn after them, so that a tap on a filter or an order is answered sooner. */
const BARIS_SELAYAR = 10;

interface DaftarAntreanProps<Item> {
  items: readonly Item[];
  /** Draws one row, with its `kunci` as the React key. */
  baris: (item: Item, letak: { pertama: boolean; terakhir: boolean }) => ReactNode;
}

/** The first rows of a queue, and a way to see more. Give it the chosen filter as its key, so that it begins anew. */
export function DaftarAntrean<Item>({ items, baris }: DaftarAntreanProps<Item>) {
  const [maks, setMaks] = useState(MAKS_BARIS_ANTREAN);
  const banyak = Math.min(items.length, maks);
  const tergambar = useDeferredValue(banyak, BARIS_SELAYAR);
  const sisa = items.length - banyak;
  const tahanSorot = useTahanSorot();
  useLayoutEffect(() => tahanSorot?.(), [items, tahanSorot]);
  return (
    <View>
      {items.slice(0, tergambar).map((item, ke) => baris(item, { pertama: ke === 0, terakhir: ke === banyak - 1 }))}
      {sisa > 0 && (
        <View style={gaya.lainnya}>
          <Text variant="keterangan">{sisa} lainnya belum ditampilkan</Text>
          <Tombol
            rupa="polos"
            label={`Tampilkan ${Math.min(sisa, MAKS_BARIS_ANTREAN)} lagi`}
            onPress={() => setMaks(maks + MAKS_BARIS_ANTREAN)}
          />
        </View>
      )}
    </View>
  );
}

const gaya = StyleSheet.create({
  lainnya: { alignItems: 'center', paddingTop: spacing.lg },
});
