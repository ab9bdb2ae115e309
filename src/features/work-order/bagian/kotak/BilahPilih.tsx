import X from 'lucide-react-native/icons/x';
import { StyleSheet } from 'react-native';

import { useTerhubung } from '@/shared/network/net';
import { Text } from '@/shared/ui/Text';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';

import { BarisBilah, BilahBawah } from '../BilahBawah';

interface BilahPilihProps {
  terpilih: number;
  /** How many tasks of the list can be chosen. */
  bisaDipilih: number;
  bisaDibuat: number;
  bisaDibatalkan: number;
  /** Chooses all, or none when all are chosen. */
  onSemua: () => void;
  onBuat: () => void;
  onBatal: () => void;
  onTutup: () => void;
}

const denganJumlah = (label: string, jumlah: number) => (jumlah > 0 ? `${label} (${jumlah})` : label);

/** What can be done with the chosen tasks. */
export function BilahPilih(props: BilahPilihProps) {
  const { terpilih, bisaDipilih, bisaDibuat, bisaDibatalkan, onSemua, onBuat, onBatal, onTutup } = props;
  const terhubung = useTerhubung();
  return (
    <BilahBawah>
      <BarisBilah>
        <TombolIkon Icon={X} label="Keluar dari mode pilih" onPress={onTutup} />
        <Text variant="label" style={gaya.melebar}>
          {terpilih > 0 ? `${terpilih} dipilih` : 'Ketuk kartu untuk memilih'}
        </Text>
        {bisaDipilih > 0 && (
          <Tombol
            label={terpilih === bisaDipilih ? 'Lepas semua' : 'Pilih semua'}
            rupa="polos"
            ukuran="kecil"
            onPress={onSemua}
          />
        )}
      </BarisBilah>
      <BarisBilah>
        <Tombol
          label={denganJumlah('Buat WO', bisaDibuat)}
          disabled={bisaDibuat === 0 || !terhubung}
          onPress={onBuat}
          style={gaya.melebar}
        />
        <Tombol
          label={denganJumlah('Batalkan WO', bisaDibatalkan)}
          nada="bahaya"
          disabled={bisaDibatalkan === 0 || !terhubung}
          onPress={onBatal}
          style={gaya.melebar}
        />
      </BarisBilah>
      {!terhubung && <Text variant="keterangan">Aksi massal perlu koneksi internet.</Text>}
    </BilahBawah>
  );
}

const gaya = StyleSheet.create({ melebar: { flex: 1 } });
