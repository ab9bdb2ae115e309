import { StyleSheet, View } from 'react-native';

import { Kartu } from '@/shared/ui/Kartu';
import { Text } from '@/shared/ui/Text';

import type { ringkasSesi } from '../../aturan/cakupan';

/** What a session has come to, in three figures. */
export function PenghitungSesi({ ringkas }: { ringkas: ReturnType<typeof ringkasSesi> }) {
  const { segmen, hasil, temuan } = ringkas;
  return (
    <Kartu style={gaya.kartu}>
      <Angka label="Segmen" nilai={segmen} />
      <Angka label="Hasil" nilai={hasil} />
      <Angka label="Temuan" nilai={temuan} bahaya={temuan > 0} />
    </Kartu>
  );
}

function Angka({ label, nilai, bahaya = false }: { label: string; nilai: number; bahaya?: boolean }) {
  return (
    <View style={gaya.kolom}>
      <Text variant="besar" warna={bahaya ? 'bahaya' : 'teks'} style={gaya.angka}>
        {nilai}
      </Text>
      <Text variant="keterangan">{label}</Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  kartu: { flexDirection: 'row' },
  kolom: { flex: 1, alignItems: 'center' },
  angka: { fontVariant: ['tabular-nums'] },
});
