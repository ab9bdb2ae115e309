import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { LABEL_KLASIFIKASI_SESI, namaItem, tempatHasil } from '../../aturan/teks-hasil';
import type { ItemHasil } from '../../rekaman';

/** "Non-vegetasi · Prioritas P1". */
function keteranganItem({ jenis, kategori, prioritas }: ItemHasil): string {
  const klasifikasi = jenis ? (LABEL_KLASIFIKASI_SESI[kategori] ?? kategori) : null;
  return tempatHasil(klasifikasi, prioritas ? `Prioritas ${prioritas}` : null) || '—';
}

/** What was found at one point. */
export function ItemTemuanHasil({ items }: { items: readonly ItemHasil[] }) {
  const { garis, garisHalus } = useWarna();
  return (
    <View style={gaya.bagian}>
      <Text variant="keterangan">{items.length > 1 ? `Item temuan (${items.length})` : 'Item temuan'}</Text>
      <View style={[gaya.kotak, { borderColor: garis }]}>
        {items.map((item, ke) => (
          <View key={ke} style={[gaya.baris, ke > 0 && { borderTopWidth: 1, borderTopColor: garisHalus }]}>
            <View style={gaya.nama}>
              <Text variant="label">{namaItem(item)}</Text>
              <Text variant="keterangan" numberOfLines={1}>
                {keteranganItem(item)}
              </Text>
            </View>
            {item.jumlah !== null && (
              <Text variant="label" style={gaya.jumlah}>
                {`×${item.jumlah}`}
              </Text>
            )}
          </View>
        ))}
      </View>
    </View>
  );
}

const gaya = StyleSheet.create({
  bagian: { gap: spacing.sm },
  kotak: { overflow: 'hidden', borderWidth: 1, borderRadius: radius.lg },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.lg },
  nama: { flex: 1 },
  jumlah: { fontWeight: '700', fontVariant: ['tabular-nums'] },
});
