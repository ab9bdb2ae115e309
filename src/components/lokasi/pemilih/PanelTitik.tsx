import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { teksJarak } from '@/shared/geo/jarak';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { teksTitik } from '../isian-koordinat';
import type { AsetPeta, Letak } from './aturan';

interface PanelTitikProps {
  titik: Letak;
  pin: 'belum' | 'terangkat' | 'diam';
  tempelan: { aset: AsetPeta; jarakM: number } | null;
  jenisAset?: string;
  galatLokasi: string | null;
  onPakai: () => void;
  onPilihAset: (aset: AsetPeta) => void;
}

function isiPanel({ titik, pin, tempelan, jenisAset }: PanelTitikProps) {
  if (pin === 'belum') return { judul: 'Belum ada titik', keterangan: 'Geser peta atau ketuk lokasinya' };
  if (!tempelan) {
    return { judul: teksTitik({ latitude: titik.lat, longitude: titik.lng }), keterangan: 'Titik di ujung pin' };
  }
  const { aset, jarakM } = tempelan;
  const meter = Math.round(jarakM);
  const jarak = meter === 0 ? 'Tepat di ujung pin' : `${teksJarak(meter)} dari pin`;
  return {
    judul: `${jenisAset} ${aset.label}`,
    keterangan: [jarak, aset.keterangan].filter(Boolean).join(' · '),
  };
}

/** What the pin stands on, and the buttons that take it. */
export function PanelTitik(props: PanelTitikProps) {
  const { pin, tempelan, jenisAset, galatLokasi, onPakai, onPilihAset } = props;
  const gaya = gayaPanel(useWarna());
  const { bottom } = useSafeAreaInsets();
  const { judul, keterangan } = isiPanel(props);
  return (
    <View style={[gaya.panel, { paddingBottom: Math.max(bottom, 12) }]}>
      <View>
        <Text numberOfLines={1} style={[gaya.judul, pin !== 'diam' && gaya.menunggu]}>
          {judul}
        </Text>
        <Text numberOfLines={1} style={gaya.keterangan}>
          {keterangan}
        </Text>
        {galatLokasi !== null && <Text style={gaya.galat}>{galatLokasi}</Text>}
      </View>
      <View style={gaya.baris}>
        <Tombol label="Pakai Titik Ini" utama={!tempelan} disabled={pin !== 'diam'} onPress={onPakai} />
        {tempelan && <Tombol label={`Pilih ${jenisAset}`} utama onPress={() => onPilihAset(tempelan.aset)} />}
      </View>
    </View>
  );
}

interface TombolProps {
  label: string;
  utama: boolean;
  disabled?: boolean;
  onPress: () => void;
}

function Tombol({ label, utama, disabled = false, onPress }: TombolProps) {
  const gaya = gayaPanel(useWarna());
  return (
    <Pressable
      role="button"
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [gaya.tombol, utama && gaya.utama, disabled && gaya.mati, pressed && gaya.ditekan]}
    >
      <Text style={[gaya.label, utama && gaya.labelUtama]}>{label}</Text>
    </Pressable>
  );
}

const gayaPanel = buatGaya((palet) =>
  StyleSheet.create({
    panel: { gap: 12, paddingHorizontal: 16, paddingTop: 14, backgroundColor: palet.permukaan },
    judul: { fontSize: 18, fontWeight: '700', fontVariant: ['tabular-nums'], color: palet.teks },
    menunggu: { color: palet.redup },
    keterangan: { marginTop: 1, fontSize: 13, color: palet.redup },
    galat: { marginTop: 4, fontSize: 13, fontWeight: '600', color: palet.bahaya },
    baris: { flexDirection: 'row', gap: 10 },
    tombol: {
      flex: 1,
      minHeight: 54,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 8,
      borderWidth: 1.5,
      borderRadius: 14,
      borderColor: palet.aksen,
    },
    utama: { borderColor: palet.aksenIsi, backgroundColor: palet.aksenIsi },
    mati: { opacity: 0.5 },
    ditekan: { opacity: 0.85 },
    label: { textAlign: 'center', fontSize: 15, fontWeight: '700', color: palet.aksen },
    labelUtama: { color: palet.teksDiAksen },
  }),
);
