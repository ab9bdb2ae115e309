import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { BAYANGAN_MENGAMBANG } from '@/shared/ui/warna';

import type { BarisTampil, StatusPopup } from './isi';
import { SentuhPopup } from './SentuhPopup';
import { warnaKartu } from './warna';

export const LEBAR_KARTU = 230;

interface Props {
  status?: StatusPopup | null;
  foto?: ReactNode;
  judul: string;
  sub?: string | null;
  info: readonly BarisTampil[];
  /** The actions. */
  children?: ReactNode;
  onTutup: () => void;
  /** Gets the height of the whole popup, its tail included, whenever it's laid out. */
  onUkur: (tinggi: number) => void;
}

/** A card whose tail points at a place on the map. */
export function KartuPopup({ status, foto, judul, sub, info, children, onTutup, onUkur }: Props) {
  const warna = warnaKartu(useWarna());
  const permukaan = { backgroundColor: warna.latar, borderColor: warna.tepi };
  return (
    <View style={gaya.popup} onLayout={({ nativeEvent }) => onUkur(nativeEvent.layout.height)}>
      <Kartu style={[gaya.kartu, permukaan]}>
        <View style={gaya.isi}>
          {status && (
            <View style={[gaya.status, { backgroundColor: status.latar }]}>
              <View style={[gaya.titik, { backgroundColor: status.dot }]} />
              <Text numberOfLines={1} style={[gaya.teksStatus, { color: status.teks }]}>
                {status.label}
              </Text>
            </View>
          )}
          {foto}
          <View style={gaya.badan}>
            <Text numberOfLines={2} style={[gaya.judul, { color: warna.judul }]}>
              {judul}
            </Text>
            {!!sub && <Text style={[gaya.sub, { color: warna.sub }]}>{sub}</Text>}
            {info.length > 0 && <TabelInfo info={info} />}
            {children}
          </View>
        </View>
      </Kartu>
      <View style={[gaya.ekor, permukaan]} />
      <SentuhPopup aria-label="Tutup" onPress={onTutup} style={gaya.tutup}>
        <View style={[gaya.bulatan, { backgroundColor: warna.tutupLatar }]}>
          <Text maxFontSizeMultiplier={1} style={[gaya.silang, { color: warna.tutupTeks }]}>
            ×
          </Text>
        </View>
      </SentuhPopup>
    </View>
  );
}

/** All labels get the width of the widest, so that the values stand in one column. */
function TabelInfo({ info }: Pick<Props, 'info'>) {
  const warna = warnaKartu(useWarna());
  const [lebarLabel, setLebarLabel] = useState(0);
  return (
    <View style={gaya.tabel}>
      {info.map(({ label, value, warna: warnaNilai }, ke) => (
        <View key={ke} style={gaya.baris}>
          <Text
            style={[gaya.label, { color: warna.label, minWidth: lebarLabel }]}
            onLayout={({ nativeEvent }) => setLebarLabel((lama) => Math.max(lama, Math.ceil(nativeEvent.layout.width)))}
          >
            {label}
          </Text>
          <Text style={[gaya.nilai, { color: warnaNilai ?? warna.nilai }]}>{value}</Text>
        </View>
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  popup: { width: LEBAR_KARTU, alignItems: 'center' },
  kartu: { width: LEBAR_KARTU, padding: 0, borderRadius: 10, boxShadow: BAYANGAN_MENGAMBANG },
  isi: { borderRadius: 9, overflow: 'hidden' },
  status: { flexDirection: 'row', alignItems: 'center', gap: 5, paddingVertical: 8, paddingLeft: 10, paddingRight: 30 },
  titik: { width: 5, height: 5, borderRadius: 2.5 },
  teksStatus: {
    flexShrink: 1,
    fontSize: 9,
    lineHeight: 12,
    fontWeight: '700',
    letterSpacing: 0.4,
    textTransform: 'uppercase',
  },
  badan: { padding: 10 },
  judul: { paddingRight: 18, fontSize: 12, lineHeight: 16, fontWeight: '700' },
  sub: { marginTop: 1, fontSize: 10, lineHeight: 14, fontWeight: '600' },
  tabel: { marginTop: 6, gap: 2 },
  baris: { flexDirection: 'row', gap: 8 },
  label: { fontSize: 11, lineHeight: 15 },
  nilai: { flex: 1, fontSize: 11, lineHeight: 15, fontWeight: '500' },
  ekor: {
    width: 12,
    height: 12,
    marginTop: -7,
    borderRightWidth: 1,
    borderBottomWidth: 1,
    transform: [{ rotate: '45deg' }],
    pointerEvents: 'none',
  },
  // Takes touches well around the sign, for gloves.
  tutup: { position: 'absolute', top: 0, right: 0, width: 44, height: 44, padding: 6, alignItems: 'flex-end' },
  bulatan: { width: 18, height: 18, borderRadius: 9, alignItems: 'center', justifyContent: 'center' },
  silang: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
});
