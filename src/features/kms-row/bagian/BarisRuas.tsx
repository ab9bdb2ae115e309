import Check from 'lucide-react-native/icons/check';
import Pencil from 'lucide-react-native/icons/pencil';
import Trash2 from 'lucide-react-native/icons/trash-2';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { PilihanTingkat } from '@/components/laporan/form/PilihanTingkat';
import { pilihTingkat, type Tingkat } from '@/components/laporan/form/wilayah';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';

import type { InfoCekRuas } from '../form/use-cek-ruas';
import { ruasDari, type Ruas } from '../ruas';
import { NamaRuas } from './NamaRuas';

const UNIT_TETAP = { up3: true, ulp: true };

interface BarisRuasProps {
  nomor: number;
  ruas: Ruas;
  unit: { up3: string; ulp: string };
  duplikat: boolean;
  info: InfoCekRuas | null;
  onUbah: (ruas: Ruas) => void;
  /** Left out for the only row, which can't be removed. */
  onHapus?: () => void;
}

/** One segment of the form: three pickers until it is complete, then its name. */
export function BarisRuas({ nomor, ruas, unit, duplikat, info, onUbah, onHapus }: BarisRuasProps) {
  const { merah, hijau, kuning } = useWarna();
  const [terbuka, setTerbuka] = useState(false);
  const lengkap = Boolean(ruas.penyulang && ruas.zona && ruas.segmen);
  const wilayah = { ...unit, ...ruasDari(ruas), subUlp: '' };

  function pilih(tingkat: Tingkat, nilai: string): void {
    onUbah(ruasDari({ ...wilayah, ...pilihTingkat(wilayah, tingkat, nilai) }));
    if (tingkat === 'segmen') setTerbuka(false);
  }

  const kepala = (
    <View style={gaya.kepala}>
      <Text variant="label" warna="redup" style={gaya.lentur}>{`Segmen ${nomor}`}</Text>
      {lengkap && (
        <Tombol
          rupa="polos"
          ukuran="kecil"
          Icon={terbuka ? Check : Pencil}
          label={terbuka ? 'Selesai' : 'Ubah'}
          aria-label={terbuka ? 'Selesai mengubah segmen' : 'Ubah segmen'}
          onPress={() => setTerbuka(!terbuka)}
        />
      )}
      {onHapus && (
        <TombolIkon
          Icon={Trash2}
          label={`Hapus segmen ${nomor}`}
          nada="bahaya"
          sisi={40}
          ukuranIkon={17}
          onPress={onHapus}
        />
      )}
    </View>
  );
  return (
    <View style={gaya.ruas}>
      {lengkap && !terbuka ? (
        <WilayahPickerGroup>
          {kepala}
          <View style={gaya.ringkasan}>
            <NamaRuas ruas={ruas} baris={1} />
          </View>
        </WilayahPickerGroup>
      ) : (
        <PilihanTingkat wilayah={wilayah} tetap={UNIT_TETAP} onPilih={pilih}>
          {kepala}
        </PilihanTingkat>
      )}
      {duplikat && <PesanBaris warna={merah[700]} teks="Segmen ini sudah tercantum di atas" />}
      {info?.eksekusi && (
        <Text variant="keterangan" style={{ color: hijau[700] }}>{`Eksekusi di segmen ini: ${info.eksekusi}`}</Text>
      )}
      {info?.peringatan.map((teks) => (
        <PesanBaris key={teks} warna={kuning[700]} teks={teks} />
      ))}
    </View>
  );
}

function PesanBaris({ warna, teks }: { warna: string; teks: string }) {
  return (
    <View style={gaya.pesan}>
      <TriangleAlert size={14} color={warna} />
      <Text variant="keterangan" style={[gaya.lentur, { color: warna }]}>
        {teks}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  ruas: { gap: spacing.sm },
  kepala: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingLeft: spacing.lg },
  lentur: { flex: 1 },
  ringkasan: { paddingHorizontal: spacing.lg, paddingVertical: spacing.md },
  pesan: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
});
