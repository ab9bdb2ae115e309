import { StyleSheet, View } from 'react-native';

import { TeksBaris, TeksKecil } from '@/components/daftar/Baris';

const TAMPIL = 3;

/** The first few of a report's work items, a line each, for its row in the recap. */
export function BarisPekerjaan({ pekerjaan }: { pekerjaan: readonly string[] }) {
  const lainnya = pekerjaan.length - TAMPIL;
  return (
    <View style={gaya.daftar}>
      {pekerjaan.slice(0, TAMPIL).map((teks) => (
        <TeksBaris key={teks}>{pekerjaan.length > 1 ? `• ${teks}` : teks}</TeksBaris>
      ))}
      {lainnya > 0 && <TeksKecil>{`+${lainnya} lainnya`}</TeksKecil>}
    </View>
  );
}

const gaya = StyleSheet.create({ daftar: { flexShrink: 1 } });
