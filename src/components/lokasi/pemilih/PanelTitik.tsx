import WifiOff from 'lucide-react-native/icons/wifi-off';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { teksJarak } from '@/shared/geo/jarak';
import { type Letak } from '@/shared/geo/koordinat';
import { buatGaya } from '@/shared/ui/gaya';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { Tombol } from '@/shared/ui/Tombol';

import { teksTitik } from '../isian-koordinat';
import type { AsetPeta } from './aturan';

interface PanelTitikProps {
  titik: Letak;
  pin: 'belum' | 'terangkat' | 'diam';
  tempelan: { aset: AsetPeta; jarakM: number } | null;
  jenisAset?: string;
  galatLokasi: string | null;
  /** Neither the network nor the offline map has this place. */
  tanpaPeta: boolean;
  onPakai: () => void;
  onPilihAset: (aset: AsetPeta) => void;
}

function isiPanel({ titik, pin, tempelan, jenisAset, tanpaPeta }: PanelTitikProps) {
  if (pin === 'belum') {
    return {
      judul: 'Belum ada titik',
      keterangan: tanpaPeta ? 'Ketuk tombol lokasi' : 'Geser peta atau ketuk lokasinya',
    };
  }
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
  const { pin, tempelan, jenisAset, galatLokasi, tanpaPeta, onPakai, onPilihAset } = props;
  const gaya = gayaPanel(useWarna());
  const { bottom } = useSafeAreaInsets();
  const { judul, keterangan } = isiPanel(props);
  return (
    <View style={[gaya.panel, { paddingBottom: Math.max(bottom, 12) }]}>
      {tanpaPeta && (
        <KotakPesan
          nada="pending"
          Icon={WifiOff}
          judul="Peta tidak bisa dimuat di sini"
          pesan="Tidak ada sinyal, dan area ini belum diunduh sebagai peta offline. Tombol lokasi tetap bisa dipakai."
        />
      )}
      <View>
        <Text numberOfLines={1} variant="judul" warna={pin === 'diam' ? 'teks' : 'redup'} style={gaya.judul}>
          {judul}
        </Text>
        <Text numberOfLines={1} variant="isi" warna="redup">
          {keterangan}
        </Text>
        {galatLokasi !== null && (
          <Text variant="label" warna="bahaya" aria-live="polite">
            {galatLokasi}
          </Text>
        )}
      </View>
      <View style={gaya.baris}>
        <Tombol
          ukuran="besar"
          style={gaya.tombol}
          label="Pakai Titik Ini"
          rupa={tempelan ? 'garis' : 'isi'}
          disabled={pin !== 'diam'}
          onPress={onPakai}
        />
        {tempelan && (
          <Tombol
            ukuran="besar"
            style={gaya.tombol}
            label={`Pilih ${jenisAset}`}
            onPress={() => onPilihAset(tempelan.aset)}
          />
        )}
      </View>
    </View>
  );
}

const gayaPanel = buatGaya((palet) =>
  StyleSheet.create({
    panel: { gap: 12, paddingHorizontal: 16, paddingTop: 14, backgroundColor: palet.permukaan },
    judul: { fontVariant: ['tabular-nums'] },
    tombol: { flex: 1, paddingHorizontal: 8 },
    baris: { flexDirection: 'row', gap: 10 },
  }),
);
