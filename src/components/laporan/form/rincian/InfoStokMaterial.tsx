import { StyleSheet, View } from 'react-native';

import { saldoSisa, teksSisa } from '@/shared/master/stok';
import type { HasilSisaStok } from '@/shared/master/use-sisa-stok';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

interface InfoStokMaterialProps {
  stok: HasilSisaStok;
  materialId: string | null;
  pemilik: string;
  satuan: string;
}

/** What the ULP's warehouse has left of a material. It says nothing while that isn't known. */
export function InfoStokMaterial({ stok, materialId, pemilik, satuan }: InfoStokMaterialProps) {
  const { kuning, slate, bahaya } = useWarna();
  if (!materialId) {
    return (
      <Text variant="keterangan" style={{ color: kuning[700] }}>
        Belum tertaut Master Material — pilih ulang dari daftar.
      </Text>
    );
  }
  if (!stok.data) return null;
  const saldo = saldoSisa(stok.data, materialId, pemilik);
  return (
    <View style={gaya.baris}>
      <Text variant="keterangan" numberOfLines={1} style={[gaya.saldo, { color: saldo < 0 ? bahaya : slate[600] }]}>
        {teksSisa(saldo, satuan, pemilik)}
      </Text>
      <Text variant="keterangan" numberOfLines={1} style={gaya.sumber}>
        {stok.dariSalinan ? 'gudang ULP · data tersimpan' : 'gudang ULP'}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.sm },
  saldo: { fontWeight: '600' },
  sumber: { flexShrink: 1, fontSize: 11 },
});
