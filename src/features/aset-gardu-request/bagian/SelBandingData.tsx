import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import type { SelBanding } from '../aturan/banding';

/** A field of a request. What a change would alter stands out in the accent colour. */
export function SelBandingData({ label, nilai, berubah, penuh, warna }: SelBanding) {
  const palet = useWarna();
  const kosong = nilai === '—';
  const status = { baik: palet.hijau[700], perhatian: palet.kuning[700] };
  const color = kosong ? palet.redup : berubah ? palet.aksen : warna ? status[warna] : palet.teks;
  return (
    <View
      accessible
      aria-label={`${label}: ${nilai}${berubah ? ', berubah' : ''}`}
      style={penuh ? gaya.penuh : gaya.sel}
    >
      <View style={gaya.kepala}>
        <Text variant="keterangan" numberOfLines={1}>
          {label}
        </Text>
        {berubah && <View style={[gaya.titik, { backgroundColor: palet.aksen }]} />}
      </View>
      <Text variant="isi" selectable numberOfLines={penuh ? undefined : 2} style={[!kosong && gaya.nilai, { color }]}>
        {nilai}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  sel: { width: '50%', paddingRight: spacing.md },
  penuh: { width: '100%' },
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  titik: { width: 6, height: 6, borderRadius: 3 },
  nilai: { fontWeight: '600', fontVariant: ['tabular-nums'] },
});
