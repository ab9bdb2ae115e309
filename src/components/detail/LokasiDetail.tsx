import ExternalLink from 'lucide-react-native/icons/external-link';
import { StyleSheet, View } from 'react-native';

import { PetaPratinjau } from '@/components/lokasi/pratinjau/PetaPratinjau';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

interface LokasiDetailProps {
  lat: number;
  lng: number;
  alamat?: string | null;
  /** A tap on the coordinates. Screens open the phone's maps with it. */
  onBuka: () => void;
}

/** Where something is: a small map that opens the full one, the coordinates as a link, and the address. */
export function LokasiDetail({ lat, lng, alamat, onBuka }: LokasiDetailProps) {
  const { aksen } = useWarna();
  return (
    <View style={gaya.blok}>
      <PetaPratinjau latitude={lat} longitude={lng} tinggi={180} judul="Lokasi" />
      <Sentuh role="link" onPress={onBuka} style={gaya.tautan}>
        <Text variant="label" warna="aksen" selectable numberOfLines={1} style={gaya.angka}>
          {`${lat.toFixed(6)}, ${lng.toFixed(6)}`}
        </Text>
        <ExternalLink size={14} color={aksen} />
      </Sentuh>
      {alamat ? (
        <Text variant="isi" warna="sekunder" numberOfLines={2}>
          {alamat}
        </Text>
      ) : null}
    </View>
  );
}

const gaya = StyleSheet.create({
  blok: { gap: spacing.xs },
  tautan: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: spacing.sm, minHeight: 32 },
  angka: { fontVariant: ['tabular-nums'] },
});
