import Locate from 'lucide-react-native/icons/locate';
import { memo, useState } from 'react';
import { StyleSheet } from 'react-native';

import { BagianPintasan, BarisTempat, DaftarPintasan } from '@/components/wilayah/DaftarPintasan';
import { teksJarak } from '@/shared/geo/jarak';
import type { Nada } from '@/shared/ui/nada';
import { Text } from '@/shared/ui/Text';

/** A longer list scrolls. */
export const BARIS_TERLIHAT = 3;
/** A segment may have hundreds of poles, and each step of the officer changes all of their distances. */
const SEKALI_GAMBAR = 8;

export interface BarisTerdekat {
  id: string;
  nama: string;
  /** A second line; empty for none. */
  sub: string;
  /** Null when it can't be measured. */
  jarakMeter: number | null;
  jauh?: boolean;
}

interface DaftarTerdekatProps {
  /** Beside the title of a short list. */
  keterangan: string;
  /** What the rows are, for a list that scrolls. */
  satuan: string;
  /** The nearest first. */
  baris: readonly BarisTerdekat[];
  terpilihId: string | null;
  nada?: Nada;
  noktah?: boolean;
  onPilih: (id: string) => void;
}

/** The places around a point, to choose from. */
export const DaftarTerdekat = memo(function DaftarTerdekat(props: DaftarTerdekatProps) {
  const { keterangan, satuan, baris, terpilihId, nada, noktah, onPilih } = props;
  const [tampil, setTampil] = useState(SEKALI_GAMBAR);
  const bergulir = baris.length > BARIS_TERLIHAT;
  const berjarak = baris.some(({ jarakMeter }) => jarakMeter !== null);
  return (
    <BagianPintasan
      Ikon={Locate}
      judul="Terdekat"
      samping={
        <Text variant="keterangan" style={gaya.keterangan}>
          {bergulir ? `${baris.length} ${satuan} · geser untuk lainnya` : keterangan}
        </Text>
      }
    >
      <DaftarPintasan bergulir={bergulir} onDekatAkhir={() => setTampil((lama) => lama + SEKALI_GAMBAR)}>
        {(berjarak ? baris.slice(0, tampil) : baris).map(({ id, nama, sub, jarakMeter, jauh }, urutan) => (
          <BarisTempat
            key={id}
            nama={nama}
            jalur={sub}
            urutan={urutan}
            dipilih={id === terpilihId}
            label={jarakMeter === null ? nama : `${nama}, ${jarakMeter} meter`}
            jarak={jarakMeter === null ? undefined : teksJarak(jarakMeter)}
            onPress={() => onPilih(id)}
            jauh={jauh}
            nada={nada}
            noktah={noktah}
          />
        ))}
      </DaftarPintasan>
    </BagianPintasan>
  );
});

const gaya = StyleSheet.create({ keterangan: { flexShrink: 1 } });
