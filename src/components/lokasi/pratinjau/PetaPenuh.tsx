import Map from 'lucide-react-native/icons/map';
import { lazy, Suspense, useState, type ComponentProps } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { MapTypeToggle } from '@/components/map/MapTypeToggle';
import { openInGoogleMaps } from '@/shared/map/google-maps';
import type { MapType } from '@/shared/map/jenis-peta';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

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
  const gaya = gayaPenuh(useWarna());
  const [mapType, setMapType] = useState<MapType>('standard');
  return (
    <ModalPeta
      visible={visible}
      onClose={onClose}
      judul={judul}
      keterangan={
        <Text selectable style={gaya.titik}>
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
  const palet = useWarna();
  const gaya = gayaPenuh(palet);
  return (
    <Pressable
      role="button"
      aria-label="Buka di Google Maps"
      onPress={() => openInGoogleMaps(latitude, longitude)}
      style={({ pressed }) => [gaya.googleMaps, pressed && gaya.ditekan]}
    >
      <Map size={15} strokeWidth={2.4} color={palet.aksen} />
      <Text style={gaya.labelGoogleMaps}>Google Maps</Text>
    </Pressable>
  );
}

const gayaPenuh = buatGaya((palet) =>
  StyleSheet.create({
    titik: { fontSize: 12, fontVariant: ['tabular-nums'], color: palet.redup },
    googleMaps: {
      minHeight: 44,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
      paddingHorizontal: 12,
      borderRadius: 12,
      backgroundColor: palet.aksenTint,
    },
    ditekan: { opacity: 0.7 },
    labelGoogleMaps: { fontSize: 12.5, fontWeight: '700', color: palet.aksen },
  }),
);
