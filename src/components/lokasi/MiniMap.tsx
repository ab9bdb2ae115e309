import MapPin from 'lucide-react-native/icons/map-pin';
import { StyleSheet } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius } from '@/shared/ui/token';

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
    <Kartu onPress={onExpand} style={[gaya.kotak, { height }]}>
      <MapPin size={22} color={onExpand ? palet.aksen : palet.redup} />
      <Text variant="label" warna={onExpand ? 'aksen' : 'redup'}>
        {onExpand ? 'Tap untuk pilih di peta' : 'Koordinat belum tersedia'}
      </Text>
    </Kartu>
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
      borderRadius: radius.lg,
      borderColor: palet.kontrol,
      backgroundColor: palet.permukaanMuda,
    },
  }),
);
