import { FlashList, type FlashListProps } from '@shopify/flash-list';
import { useCallback, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { BARIS_BERUBAH } from '@/components/daftar/baris-berubah';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';

import { barisDaftarHasil, kelompokkanPerSegmen, type BarisHasil } from '../../aturan/kelompok';
import type { PanjangSegmen } from '../../aturan/panjang';
import { statusHasil, type BacaanKirim } from '../../aturan/status-kirim';
import type { HasilInspeksi } from '../../rekaman';
import { KartuHasil, KosongHasil } from './KartuHasil';
import { KepalaSegmen } from './KepalaSegmen';

interface DaftarPerSegmenGulirProps extends Pick<
  FlashListProps<BarisHasil>,
  'contentContainerStyle' | 'ListHeaderComponent' | 'refreshControl'
> {
  hasil: readonly HasilInspeksi[];
  kirim?: BacaanKirim;
  /** By segment, how much of it was walked. */
  panjangSegmen?: ReadonlyMap<string, PanjangSegmen>;
  onBuka?: (hasil: HasilInspeksi) => void;
}

const kunciBaris = ({ key }: BarisHasil) => key;
const jenisBaris = ({ jenis }: BarisHasil) => jenis;

/** The results of a session by segment, the latest segment first, as a scrolling list of any length. */
export function DaftarPerSegmenGulir({ hasil, kirim, panjangSegmen, onBuka, ...daftar }: DaftarPerSegmenGulirProps) {
  const gaya = gayaDaftar(useWarna());
  const baris = useMemo(() => barisDaftarHasil(kelompokkanPerSegmen(hasil, { terbaruDulu: true })), [hasil]);
  const gambar = useCallback(
    ({ item }: { item: BarisHasil }) => (
      <View style={[gaya.bungkus, item.jenis === 'kepala' && item.pertama && gaya.atas, item.terakhir && gaya.bawah]}>
        {item.jenis === 'kepala' ? (
          <KepalaSegmen k={item.k} pertama={item.pertama} panjang={panjangSegmen?.get(item.k.kunci)} />
        ) : (
          <KartuHasil
            h={item.h}
            pertama={item.pertama}
            status={kirim && statusHasil(kirim, item.h.id)}
            onBuka={onBuka}
          />
        )}
      </View>
    ),
    [gaya, kirim, panjangSegmen, onBuka],
  );
  return (
    <FlashList
      {...daftar}
      data={baris}
      renderItem={gambar}
      keyExtractor={kunciBaris}
      getItemType={jenisBaris}
      {...BARIS_BERUBAH}
      ListEmptyComponent={KosongHasil}
    />
  );
}

const gayaDaftar = buatGaya((palet) =>
  StyleSheet.create({
    bungkus: {
      overflow: 'hidden',
      borderLeftWidth: 1,
      borderRightWidth: 1,
      borderTopWidth: 0,
      borderBottomWidth: 0,
      borderColor: palet.garisKartu,
      backgroundColor: palet.permukaan,
    },
    atas: { borderTopWidth: 1, borderTopLeftRadius: 10, borderTopRightRadius: 10 },
    bawah: { borderBottomWidth: 1, borderBottomLeftRadius: 10, borderBottomRightRadius: 10 },
  }),
);
