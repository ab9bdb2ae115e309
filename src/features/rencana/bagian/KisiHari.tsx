import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { TEPI } from '@/components/daftar/ukuran';
import { pasangGrid } from '@/shared/dashboard/seksi';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { NAMA_HARI, petakBulan, petakMinggu, sebulan, type Kalender } from '../kalender';
import type { RencanaKerja } from '../rekaman';
import { Petak } from './Petak';

interface KisiHariProps {
  kalender: Kalender;
  perHari: ReadonlyMap<string, readonly RencanaKerja[]>;
  /** Must keep its identity. */
  onHari: (hari: string) => void;
}

const KOSONG: readonly RencanaKerja[] = [];

/** The days of the shown month, or those of the chosen week. */
export function KisiHari({ kalender: { tampilan, bulan, hari, hariIni }, perHari, onHari }: KisiHariProps) {
  const sebulanPenuh = tampilan === 'bulan';
  const acuan = sebulanPenuh ? bulan : hari;
  const pekan = useMemo(
    () => pasangGrid(sebulanPenuh ? petakBulan(acuan) : petakMinggu(acuan), 7),
    [sebulanPenuh, acuan],
  );
  return (
    <View style={gaya.kisi}>
      <View style={gaya.pekan}>
        {NAMA_HARI.map((nama, ke) => (
          <Text key={nama} variant="rubrik" warna={ke >= 5 ? 'petunjuk' : 'sekunder'} style={gaya.nama}>
            {nama.toUpperCase()}
          </Text>
        ))}
      </View>
      {pekan.map((tujuhHari) => (
        <View key={tujuhHari[0]} style={gaya.pekan}>
          {tujuhHari.map((satu) => (
            <Petak
              key={satu}
              hari={satu}
              isi={perHari.get(satu) ?? KOSONG}
              bulanIni={!sebulanPenuh || sebulan(satu, bulan)}
              hariIni={satu === hariIni}
              terpilih={satu === hari}
              onPress={onHari}
            />
          ))}
        </View>
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  kisi: { paddingHorizontal: TEPI, paddingBottom: spacing.sm },
  pekan: { flexDirection: 'row' },
  nama: { flex: 1, textAlign: 'center' },
});
