import MapPin from 'lucide-react-native/icons/map-pin';
import { Pressable, StyleSheet } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { titikDiBumi } from './isian-koordinat';
import { PetaPratinjau } from './pratinjau/PetaPratinjau';

interface MiniMapProps {
  latitude: number | null | undefined;
  longitude: number | null | undefined;
  /** Opens the picker. Without it a preview opens its own full map. */
  onExpand?: () => void;
  height?: number;
  tanpaBingkai?: boolean;
  labelBuka?: string;
}

/** The map under a form's coordinate fields. */
export function MiniMap({ latitude, longitude, onExpand, height = 160, tanpaBingkai, labelBuka }: MiniMapProps) {
  const palet = useWarna();
  const titik = titikDiBumi(latitude, longitude);
  if (titik) {
    return (
      <PetaPratinjau {...titik} tinggi={height} onBuka={onExpand} tanpaBingkai={tanpaBingkai} labelBuka={labelBuka} />
    );
  }

  const gaya = gayaKosong(palet);
  return (
    <Pressable
      role={onExpand && 'button'}
      disabled={!onExpand}
      onPress={onExpand}
      style={({ pressed }) => [gaya.kotak, { height }, pressed && gaya.ditekan]}
    >
      <MapPin size={22} color={onExpand ? palet.aksen : palet.redup} />
      <Text style={[gaya.teks, onExpand && gaya.ajakan]}>
        {onExpand ? 'Tap untuk pilih di peta' : 'Koordinat belum tersedia'}
      </Text>
    </Pressable>
  );
}

const gayaKosong = buatGaya((palet) =>
  StyleSheet.create({
    kotak: {
      alignItems: 'center',
      justifyContent: 'center',
      gap: 6,
      borderWidth: 1.5,
      borderStyle: 'dashed',
      borderRadius: 10,
      borderColor: palet.kontrol,
      backgroundColor: palet.permukaanMuda,
    },
    ditekan: { opacity: 0.7 },
    teks: { fontSize: 13, color: palet.redup },
    ajakan: { fontWeight: '600', color: palet.aksen },
  }),
);
