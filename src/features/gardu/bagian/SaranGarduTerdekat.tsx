import Locate from 'lucide-react-native/icons/locate';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { BarisTempat, DaftarPintasan, KepalaPintasan } from '@/components/wilayah/DaftarPintasan';
import { teksJarak } from '@/shared/geo/jarak';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import type { SaranGardu } from '../aturan/terdekat';
import type { AsetGardu } from '../rekaman';

const BARIS_TANPA_GULIR = 3;

interface SaranGarduTerdekatProps {
  saran: readonly SaranGardu[];
  /** There is no point yet, but there may be one soon. */
  mencariLokasi: boolean;
  /** The substation that the form has now. */
  garduAktifId?: string | null;
  /** Where the point comes from, such as "dari lokasi Anda". */
  sumber: string;
  onPick: (gardu: AsetGardu) => void;
}

export function SaranGarduTerdekat({ saran, mencariLokasi, garduAktifId, sumber, onPick }: SaranGarduTerdekatProps) {
  const { aksen } = useWarna();
  if (saran.length === 0 && !mencariLokasi) return null;
  if (saran.length === 0) {
    return (
      <View style={gaya.bagian}>
        <KepalaPintasan Ikon={Locate} judul="Terdekat">
          <ActivityIndicator size="small" color={aksen} />
        </KepalaPintasan>
        <Text variant="keterangan" warna="sekunderLembut">
          Mencari lokasi perangkat…
        </Text>
      </View>
    );
  }

  const bergulir = saran.length > BARIS_TANPA_GULIR;
  return (
    <View style={gaya.bagian}>
      <KepalaPintasan Ikon={Locate} judul="Terdekat">
        <Text variant="keterangan" warna="sekunderLembut">
          {bergulir ? `${saran.length} gardu · geser untuk lainnya` : sumber}
        </Text>
      </KepalaPintasan>
      <DaftarPintasan bergulir={bergulir}>
        {saran.map(({ gardu, jarakMeter }, urutan) => (
          <BarisTempat
            key={gardu.id}
            nama={gardu.kodeGardu}
            jalur={gabungTeks(' · ', [gabungTeks(' → ', [gardu.penyulang, gardu.zona]), gardu.alamat])}
            pertama={urutan === 0}
            dipilih={gardu.id === garduAktifId}
            label={`Gardu ${gardu.kodeGardu}, ${jarakMeter} meter ${sumber}`}
            jarak={teksJarak(jarakMeter)}
            onPress={() => onPick(gardu)}
          />
        ))}
      </DaftarPintasan>
    </View>
  );
}

const gaya = StyleSheet.create({ bagian: { gap: spacing.xs } });
