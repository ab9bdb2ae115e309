import type { LucideIcon } from 'lucide-react-native';
import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';

import { MapTypeToggle } from '@/components/map/MapTypeToggle';
import type { MapType } from '@/shared/map/jenis-peta';
import { GlassBg, GlassEdge } from '@/shared/ui/kaca';
import { useWarna } from '@/shared/ui/tema';

interface KendaliPetaProps {
  mapType: MapType;
  onMapType: (jenis: MapType) => void;
  onPerbesar: () => void;
  onPerkecil: () => void;
  onSaya: () => void;
  mencariSaya: boolean;
}

/** Beside the thumb: two fingers are not always free. */
export function KendaliPeta({ mapType, onMapType, onPerbesar, onPerkecil, onSaya, mencariSaya }: KendaliPetaProps) {
  return (
    <View style={gaya.kolom}>
      <MapTypeToggle inline value={mapType} onChange={onMapType} />
      <Tombol Icon={Plus} label="Perbesar" onPress={onPerbesar} />
      <Tombol Icon={Minus} label="Perkecil" onPress={onPerkecil} />
      <Tombol Icon={LocateFixed} label="Ke lokasi saya" memuat={mencariSaya} onPress={onSaya} />
    </View>
  );
}

interface TombolProps {
  Icon: LucideIcon;
  label: string;
  memuat?: boolean;
  onPress: () => void;
}

function Tombol({ Icon, label, memuat = false, onPress }: TombolProps) {
  const { aksen } = useWarna();
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={memuat}
      onPress={onPress}
      style={({ pressed }) => [gaya.tombol, pressed && gaya.ditekan]}
    >
      <GlassBg radius={UKURAN / 2} />
      <GlassEdge radius={UKURAN / 2} />
      <View>{memuat ? <ActivityIndicator size="small" color={aksen} /> : <Icon size={21} color={aksen} />}</View>
    </Pressable>
  );
}

const UKURAN = 48;

const gaya = StyleSheet.create({
  kolom: { position: 'absolute', right: 12, bottom: 12, alignItems: 'center', gap: 10, pointerEvents: 'box-none' },
  tombol: { width: UKURAN, height: UKURAN, alignItems: 'center', justifyContent: 'center' },
  ditekan: { opacity: 0.8 },
});
