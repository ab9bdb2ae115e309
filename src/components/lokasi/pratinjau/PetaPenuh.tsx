import Map from 'lucide-react-native/icons/map';
import { lazy, Suspense, useState, type ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { MapTypeToggle } from '@/components/map/MapTypeToggle';
import { openInGoogleMaps } from '@/shared/map/google-maps';
import type { MapType } from '@/shared/map/jenis-peta';
import { Text } from '@/shared/ui/Text';
import { Tombol } from '@/shared/ui/Tombol';

import { teksTitik } from '../isian-koordinat';
import { PetaDimuat, PetaTakTermuat } from '../KeadaanPeta';
import { ModalPeta } from '../ModalPeta';

const PetaTitik = lazy(() =>
  import('./PetaTitik').then(
    (modul) => ({ default: modul.PetaTitik }),
    () => ({ default: PetaTakTermuat }),
  ),
);

interface PetaPenuhProps {
  visible: boolean;
  onClose: () => void;
  latitude: number;
  longitude: number;
  zoom: number;
  judul: string;
}

/** One point on a map that fills the screen. */
export function PetaPenuh({ visible, onClose, judul, ...titik }: PetaPenuhProps) {
  const [mapType, setMapType] = useState<MapType>('standard');
  return (
    <ModalPeta
      visible={visible}
      onClose={onClose}
      judul={judul}
      keterangan={
        <Text variant="keterangan" selectable style={gaya.titik}>
          {teksTitik(titik)}
        </Text>
      }
      aksi={<TombolGoogleMaps {...titik} />}
    >
      <Suspense fallback={<PetaDimuat />}>
        <PetaTitik {...titik} mapType={mapType} />
      </Suspense>
      <PilihanJenis value={mapType} onChange={setMapType} />
    </ModalPeta>
  );
}

function PilihanJenis(props: Pick<ComponentProps<typeof MapTypeToggle>, 'value' | 'onChange'>) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={{ position: 'absolute', right: 16, bottom: Math.max(bottom, 12) + 16 }}>
      <MapTypeToggle inline {...props} />
    </View>
  );
}

function TombolGoogleMaps({ latitude, longitude }: Pick<PetaPenuhProps, 'latitude' | 'longitude'>) {
  return (
    <Tombol
      rupa="lembut"
      ukuran="kecil"
      Icon={Map}
      label="Google Maps"
      aria-label="Buka di Google Maps"
      onPress={() => openInGoogleMaps(latitude, longitude)}
    />
  );
}

const gaya = StyleSheet.create({ titik: { fontVariant: ['tabular-nums'] } });
