import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { MAKS_BARIS_ANTREAN } from '../../aturan';

interface DaftarAntreanProps<Item> {
  items: readonly Item[];
  /** Draws one row, with its `kunci` as the React key. */
  baris: (item: Item, letak: { pertama: boolean; terakhir: boolean }) => ReactNode;
}

/** The first rows of a queue, and a way to see more. Give it the chosen filter as its key, so that it begins anew. */
export function DaftarAntrean<Item>({ items, baris }: DaftarAntreanProps<Item>) {
  const [maks, setMaks] = useState(MAKS_BARIS_ANTREAN);
  const tampil = items.slice(0, maks);
  const sisa = items.length - tampil.length;
  return (
    <View>
      {tampil.map((item, ke) => baris(item, { pertama: ke === 0, terakhir: ke === tampil.length - 1 }))}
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
