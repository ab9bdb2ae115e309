/*
 * Draws a pair of bars for each month, incoming beside closed, with the incoming count above and
 * the month below. All bars share one scale, taken from the highest value of either kind among the
 * months shown, so they can be compared across months.
 */
import { StyleSheet, View } from 'react-native';

import { Text } from '@/shared/ui/Text';
import { fontSize, spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';
import { BULAN_PENDEK } from '@/shared/util/wita';

import type { RingkasanTemuan } from '../../rekaman';
import { WARNA_BATANG } from '../../warna';

/**
 * Taken from the end of the list, so the entries must run from oldest to newest for these to be
 * the latest.
 */
const BULAN_TAMPIL = 12;
const TINGGI_BATANG = 44;

/** Findings that came in and findings that were closed, by month. */
export function GrafikTren({ tren }: Pick<RingkasanTemuan, 'tren'>) {
  const tampil = tren.slice(-BULAN_TAMPIL);
  // The floor of 1 avoids a division by zero when every month is empty.
  const skala = Math.max(1, ...tampil.flatMap(({ masuk, selesai }) => [masuk, selesai]));
  // With a highest value of 20, a 5 becomes 5 / 20 * 44 = 11 high. A zero still gets a line of 1.
  const tinggi = (nilai: number) => Math.max(1, (nilai / skala) * TINGGI_BATANG);
  return (
    <View style={gaya.grafik}>
      {tampil.map(({ bulan, masuk, selesai }) => (
        <View key={bulan} style={gaya.kolom}>
          <Text warna="petunjuk" numberOfLines={1} style={gaya.teks}>
            {fmtAngka(masuk)}
          </Text>
          <View style={gaya.batang}>
            <View style={[gaya.satu, { height: tinggi(masuk), backgroundColor: WARNA_BATANG.utama }]} />
            <View style={[gaya.satu, { height: tinggi(selesai), backgroundColor: WARNA_BATANG.selesai }]} />
          </View>
          <Text warna="petunjuk" numberOfLines={1} style={gaya.teks}>
            {BULAN_PENDEK[Number(bulan.slice(5, 7)) - 1] ?? bulan}
          </Text>
        </View>
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  grafik: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.xs },
  kolom: { flex: 1, alignItems: 'center', gap: 1 },
  batang: { height: TINGGI_BATANG, flexDirection: 'row', alignItems: 'flex-end', gap: 1 },
  satu: { width: 7 },
  teks: { fontSize: fontSize.badge, lineHeight: 13, fontVariant: ['tabular-nums'] },
});
