import Locate from 'lucide-react-native/icons/locate';
import { StyleSheet } from 'react-native';

import { teksJarak } from '@/shared/geo/jarak';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import type { SegmenWilayah } from '@/shared/wilayah/segmen';

import { BagianPintasan, BarisPintasan, DaftarPintasan, PeringatanAkurasi, TerdekatDicari } from './DaftarPintasan';
import type { SaranSegmen } from './saran-segmen';

const BARIS_TANPA_GULIR = 3;

interface SaranSegmenTerdekatProps {
  saran: readonly SaranSegmen[];
  /** There is no point yet, but there may be one soon. */
  mencariLokasi: boolean;
  /** How exactly the phone knew the point, in metres; null for one that it didn't measure. */
  akurasiMeter: number | null;
  /** In the form now. */
  segmenAktif: string | null;
  /** Where the point comes from. */
  sumber?: string;
  onPick: (isian: SegmenWilayah) => void;
}

export function SaranSegmenTerdekat(props: SaranSegmenTerdekatProps) {
  const { saran, mencariLokasi, akurasiMeter, segmenAktif, sumber = 'dari lokasi Anda', onPick } = props;
  const gaya = gayaSaran(useWarna());
  const [terdekat] = saran;
  if (!terdekat && !mencariLokasi) return null;
  if (!terdekat) return <TerdekatDicari />;

  const bergulir = saran.length > BARIS_TANPA_GULIR;
  const aktif = segmenAktif?.trim().toUpperCase();
  return (
    <BagianPintasan
      Ikon={Locate}
      judul="Terdekat"
      samping={
        <Text style={gaya.keterangan}>{bergulir ? `${saran.length} segmen · geser untuk lainnya` : sumber}</Text>
      }
    >
      <DaftarPintasan bergulir={bergulir}>
        {saran.map(({ line, jarakMeter, isian }, urutan) => (
          <BarisPintasan
            key={line.id}
            wilayah={isian}
            urutan={urutan}
            dipilih={Boolean(aktif) && isian.segmen.toUpperCase() === aktif}
            label={`${isian.segmen || '—'}, ${jarakMeter} meter ${sumber}`}
            jarak={teksJarak(jarakMeter)}
            onPress={() => onPick(isian)}
          />
        ))}
      </DaftarPintasan>
      <PeringatanAkurasi akurasiMeter={akurasiMeter} jarakMeter={terdekat.jarakMeter} objek="segmen" />
    </BagianPintasan>
  );
}

const gayaSaran = buatGaya((palet) =>
  StyleSheet.create({
    keterangan: { flexShrink: 1, fontSize: 12, lineHeight: 16, color: palet.sekunderLembut },
  }),
);
