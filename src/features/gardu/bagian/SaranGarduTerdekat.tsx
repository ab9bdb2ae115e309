import Locate from 'lucide-react-native/icons/locate';

import {
  BagianPintasan,
  BarisTempat,
  DaftarPintasan,
  PeringatanAkurasi,
  TerdekatDicari,
} from '@/components/wilayah/DaftarPintasan';
import { teksJarak } from '@/shared/geo/jarak';
import { Text } from '@/shared/ui/Text';
import { gabungTeks } from '@/shared/util/teks';

import type { SaranGardu } from '../aturan/terdekat';
import type { AsetGardu } from '../rekaman';

const BARIS_TANPA_GULIR = 3;

interface SaranGarduTerdekatProps {
  saran: readonly SaranGardu[];
  /** There is no point yet, but there may be one soon. */
  mencariLokasi: boolean;
  /** How exactly the phone knew the point, in metres; null for one that it didn't measure. */
  akurasiMeter: number | null;
  /** The substation that the form has now. */
  garduAktifId?: string | null;
  /** Where the point comes from, such as "dari lokasi Anda". */
  sumber: string;
  onPick: (gardu: AsetGardu) => void;
}

export function SaranGarduTerdekat(props: SaranGarduTerdekatProps) {
  const { saran, mencariLokasi, akurasiMeter, garduAktifId, sumber, onPick } = props;
  const [terdekat] = saran;
  if (!terdekat && !mencariLokasi) return null;
  if (!terdekat) return <TerdekatDicari />;

  const bergulir = saran.length > BARIS_TANPA_GULIR;
  return (
    <BagianPintasan
      Ikon={Locate}
      judul="Terdekat"
      samping={
        <Text variant="keterangan" warna="sekunderLembut" style={{ flexShrink: 1 }}>
          {bergulir ? `${saran.length} gardu · geser untuk lainnya` : sumber}
        </Text>
      }
    >
      <DaftarPintasan bergulir={bergulir}>
        {saran.map(({ gardu, jarakMeter }, urutan) => (
          <BarisTempat
            key={gardu.id}
            nama={gardu.kodeGardu}
            jalur={gabungTeks(' · ', [gabungTeks(' → ', [gardu.penyulang, gardu.zona]), gardu.alamat])}
            urutan={urutan}
            dipilih={gardu.id === garduAktifId}
            label={`Gardu ${gardu.kodeGardu}, ${jarakMeter} meter ${sumber}`}
            jarak={teksJarak(jarakMeter)}
            onPress={() => onPick(gardu)}
          />
        ))}
      </DaftarPintasan>
      <PeringatanAkurasi akurasiMeter={akurasiMeter} jarakMeter={terdekat.jarakMeter} objek="gardu" />
    </BagianPintasan>
  );
}
