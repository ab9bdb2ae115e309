import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius } from '@/shared/ui/token';

import { akhirPekan, tanggalRingkas } from '../kalender';
import type { RencanaKerja } from '../rekaman';
import { warnaPekerjaan } from '../warna';

interface PetakProps {
  hari: string;
  isi: readonly RencanaKerja[];
  /** The day belongs to the shown month. */
  bulanIni: boolean;
  hariIni: boolean;
  terpilih: boolean;
  /** Must keep its identity. */
  onPress: (hari: string) => void;
}

const TITIK_TERBANYAK = 3;

/** A day of the calendar, with a dot for each kind of work on it. */
export const Petak = memo(function Petak({ hari, isi, bulanIni, hariIni, terpilih, onPress }: PetakProps) {
  const { aksen, aksenIsi, teksDiAksen, redup, teks, slate } = useWarna();
  const jenis = [...new Set(isi.map(({ pekerjaan }) => pekerjaan.trim().toUpperCase()))].slice(0, TITIK_TERBANYAK);
  const dalamBulan = hariIni ? aksen : akhirPekan(hari) ? redup : teks;
  const warna = terpilih ? teksDiAksen : bulanIni ? dalamBulan : slate[300];
  const sisa = isi.length - jenis.length;
  return (
    <Sentuh
      aria-selected={terpilih}
      aria-label={`${tanggalRingkas(hari)}, ${isi.length} rencana`}
      onPress={() => onPress(hari)}
      style={gaya.petak}
    >
      <View
        collapsable={false}
        style={[
          gaya.bulat,
          terpilih && { backgroundColor: aksenIsi },
          hariIni && !terpilih && { borderWidth: 1.5, borderColor: aksen },
        ]}
      >
        <Text style={[gaya.nomor, { color: warna }, (terpilih || hariIni) && gaya.tebal]}>{Number(hari.slice(8))}</Text>
      </View>
      <View style={gaya.titik}>
        {jenis.map((satu) => (
          <View
            key={satu}
            style={[gaya.satuTitik, { backgroundColor: warnaPekerjaan(satu) }, !bulanIni && gaya.pudar]}
          />
        ))}
        {sisa > 0 && (
          <Text warna="redup" style={[gaya.sisa, !bulanIni && gaya.setengah]}>
            +{sisa}
          </Text>
        )}
      </View>
    </Sentuh>
  );
});

const gaya = StyleSheet.create({
  petak: { flex: 1, alignItems: 'center', paddingVertical: 2 },
  bulat: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  nomor: { fontSize: fontSize.sm },
  tebal: { fontWeight: '700' },
  titik: { flexDirection: 'row', alignItems: 'center', gap: 2, height: 12 },
  satuTitik: { width: 6, height: 6, borderRadius: radius.pill },
  pudar: { opacity: 0.4 },
  setengah: { opacity: 0.5 },
  sisa: { fontSize: fontSize.axis },
});
