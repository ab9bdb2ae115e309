import { StyleSheet, View } from 'react-native';

import { teksDiAtas, warnaTransparan } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { SelAngka, useUkuranMuat, type ItemAngka } from './DeretStatistik';
import { KartuDasbor } from './KartuDashboard';
import { DeretKartu, SebaranStatus, type Golongan, type Pilih } from './status';

export interface PanelRingkasProps extends Pilih {
  kpi: readonly ItemAngka[];
  kartu: readonly Golongan[];
  jumlahKartu: readonly number[];
  kelompok: readonly Golongan[];
  jumlahStatus: readonly number[];
  /** The header's colour, written as "#rrggbb". */
  warna?: string;
}

/** What a dashboard opens with: its headline figures, what waits for the user, and the split by status. */
export function PanelRingkas({ kpi, kartu, jumlahKartu, kelompok, jumlahStatus, warna, ...pilih }: PanelRingkasProps) {
  const { aksenIsi } = useWarna();
  const latar = warna ?? aksenIsi;
  const color = teksDiAtas(latar);
  const ukuranMuat = useUkuranMuat(kpi.length);
  const fontSize = ukuranMuat(21, ...kpi.map(({ nilai }) => nilai));
  const sekat = { borderLeftWidth: 1, borderLeftColor: warnaTransparan(color, 0.16) };
  return (
    <KartuDasbor style={gaya.panel}>
      <View style={[gaya.kepala, { backgroundColor: latar }]}>
        {kpi.map((item, index) => (
          <SelAngka
            key={index}
            item={item}
            style={[gaya.sel, index > 0 && sekat, item.aktif && { backgroundColor: warnaTransparan(color, 0.18) }]}
          >
            <Text numberOfLines={1} adjustsFontSizeToFit style={[gaya.nilai, { color, fontSize }]}>
              {item.nilai}
            </Text>
            <Text
              numberOfLines={1}
              adjustsFontSizeToFit
              style={[gaya.label, item.aktif && gaya.aktif, { color, fontSize: ukuranMuat(12, item.label) }]}
            >
              {item.label}
            </Text>
          </SelAngka>
        ))}
      </View>
      <View style={gaya.badan}>
        {kartu.length > 0 && <DeretKartu kartu={kartu} jumlah={jumlahKartu} ukuran="kecil" {...pilih} />}
        <SebaranStatus kelompok={kelompok} jumlah={jumlahStatus} tanda="kotak" {...pilih} />
      </View>
    </KartuDasbor>
  );
}

const gaya = StyleSheet.create({
  panel: { gap: 0, padding: 0, borderWidth: 0 },
  kepala: { flexDirection: 'row' },
  sel: { flex: 1, minWidth: 0, alignItems: 'center', paddingHorizontal: 2, paddingVertical: 14 },
  nilai: { lineHeight: 27, fontWeight: '800', fontVariant: ['tabular-nums'], letterSpacing: -0.4 },
  label: { lineHeight: 16, fontWeight: '500' },
  aktif: { fontWeight: '700', textDecorationLine: 'underline' },
  badan: { gap: 12, paddingHorizontal: 8, paddingTop: 8, paddingBottom: 6 },
});
