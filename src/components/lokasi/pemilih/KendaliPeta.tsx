import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import { StyleSheet, View } from 'react-native';

import { MapTypeToggle } from '@/components/map/MapTypeToggle';
import { TombolPeta } from '@/components/map/TombolPeta';
import type { MapType } from '@/shared/map/jenis-peta';

interface KendaliPetaProps {
  mapType: MapType;
  onMapType: (jenis: MapType) => void;
  onPerbesar: () => void;
  onPerkecil: () => void;
  onSaya: () => void;
  mencariSaya: boolean;
}

/** The map's buttons, within reach of the thumb, so that it can be zoomed with one hand. */
export function KendaliPeta({ mapType, onMapType, onPerbesar, onPerkecil, onSaya, mencariSaya }: KendaliPetaProps) {
  return (
    <View style={gaya.kolom}>
      <MapTypeToggle inline value={mapType} onChange={onMapType} />
      <TombolPeta Icon={Plus} label="Perbesar" onPress={onPerbesar} />
      <TombolPeta Icon={Minus} label="Perkecil" onPress={onPerkecil} />
      <TombolPeta Icon={LocateFixed} label="Ke lokasi saya" sibuk={mencariSaya} onPress={onSaya} />
    </View>
  );
}

const gaya = StyleSheet.create({
  kolom: { position: 'absolute', right: 12, bottom: 12, alignItems: 'center', gap: 10, pointerEvents: 'box-none' },
});
