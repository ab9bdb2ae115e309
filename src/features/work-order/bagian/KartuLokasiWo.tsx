import MapIcon from 'lucide-react-native/icons/map';
import MapPin from 'lucide-react-native/icons/map-pin';
import Navigation from 'lucide-react-native/icons/navigation';
import { StyleSheet, View } from 'react-native';

import { useLayarSempit } from '@/components/daftar/ukuran';
import { PetaPratinjau } from '@/components/lokasi/pratinjau/PetaPratinjau';
import { bukaNavigasi, openInGoogleMaps } from '@/shared/map/google-maps';
import { UbinIkon } from '@/shared/ui/BarisItem';
import { Lencana } from '@/shared/ui/Chip';
import { Kartu } from '@/shared/ui/Kartu';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';

import { useJarakKeLokasi } from '../data/jarak';

const TINGGI_PETA = 180;

interface KartuLokasiWoProps {
  latitude: number;
  longitude: number;
  wilayah?: string | null;
}

/** Where the work is, how far away, and the ways there. */
export function KartuLokasiWo({ latitude, longitude, wilayah }: KartuLokasiWoProps) {
  const jarak = useJarakKeLokasi(latitude, longitude);
  const sempit = useLayarSempit();
  return (
    <Kartu style={gaya.kartu}>
      <View>
        <PetaPratinjau
          latitude={latitude}
          longitude={longitude}
          tinggi={TINGGI_PETA}
          tanpaBingkai
          judul="Lokasi pekerjaan"
        />
        {jarak && <Lencana nada="aksen" Icon={Navigation} label={`${jarak} dari Anda`} style={gaya.jarak} />}
      </View>
      <View style={gaya.baris}>
        {/* On a narrow phone the coordinates need its room. */}
        {!sempit && <UbinIkon Icon={MapPin} nada="bahaya" bulat />}
        <View style={gaya.teks}>
          <Text variant="label" style={gaya.tebal}>
            Lokasi pekerjaan
          </Text>
          <Text variant="keterangan" selectable numberOfLines={1} style={gaya.angka}>
            {`${latitude.toFixed(6)}, ${longitude.toFixed(6)}`}
          </Text>
          {wilayah ? (
            <Text variant="keterangan" numberOfLines={2}>
              {wilayah}
            </Text>
          ) : null}
        </View>
        <TombolIkon
          Icon={MapIcon}
          rupa="garis"
          label="Buka lokasi di Google Maps"
          sisi={40}
          style={gaya.peta}
          onPress={() => void openInGoogleMaps(latitude, longitude)}
        />
        <Tombol
          Icon={Navigation}
          label="Rute"
          aria-label="Rute ke lokasi pekerjaan"
          ukuran="kecil"
          onPress={() => bukaNavigasi(latitude, longitude)}
        />
      </View>
    </Kartu>
  );
}

const gaya = StyleSheet.create({
  kartu: { padding: 0, overflow: 'hidden' },
  // Above the line that says that there is no map without a signal.
  jarak: { position: 'absolute', right: spacing.md, bottom: 32, pointerEvents: 'none' },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.lg },
  teks: { flex: 1 },
  tebal: { fontWeight: '700' },
  angka: { fontVariant: ['tabular-nums'] },
  peta: { borderRadius: 10 },
});
