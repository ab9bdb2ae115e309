/*
 * Draws the feeder's name and, below it, one line of facts on what the book covers, all taken
 * straight from the book. A book limited to one zone names that zone where the number of zones
 * would stand.
 */
import { StyleSheet, View } from 'react-native';

import { tanpaSebutanZona } from '@/features/aset-jtm/format';
import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks } from '@/shared/util/teks';

import { labelPeriodeData } from '../format';
import type { BukuPenyulang } from '../rekaman';

/** What the book is about: the feeder, and the part and period of it that the figures cover. */
export function KepalaBuku({ buku }: { buku: BukuPenyulang }) {
  // ulp is a list. Its names are joined by commas first, so that they form one part between the
  // dots.
  const { nama, up3, ulp, zona, jumlahZona, jumlahSegmen } = buku.penyulang;
  return (
    <View style={gaya.kepala}>
      <Text role="heading" warna="teks" numberOfLines={2} style={gaya.nama}>
        {namaRapi(nama)}
      </Text>
      <Text variant="keterangan">
        {gabungTeks(' · ', [
          namaRapi(up3),
          ulp.map(namaRapi).join(', '),
          zona ? `zona ${namaRapi(tanpaSebutanZona(zona))}` : `${fmtAngka(jumlahZona)} zona`,
          `${fmtAngka(jumlahSegmen)} segmen`,
          labelPeriodeData(buku),
        ])}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  kepala: { gap: spacing.xs },
  nama: { fontSize: fontSize.xl, lineHeight: 28, fontWeight: '800' },
});
