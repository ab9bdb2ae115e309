/*
 * Turns the records of the list into compact rows, under a header that scrolls with them and holds
 * the notice on old figures and the number of feeders. A press hands the whole record back through
 * onPilih, and no state is kept here.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import type { Segar } from '@/components/daftar/segar';
import { JARAK, TEPI } from '@/components/daftar/ukuran';
import { KartuDasbor } from '@/components/dasbor/KartuDashboard';
import { Text } from '@/shared/ui/Text';
import { fmtAngka } from '@/shared/util/angka';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks } from '@/shared/util/teks';

import { kunciBaris, labelUlpBuku } from '../pilihan';
import type { BarisDaftarBuku } from '../rekaman';
import { Catatan, type AsalBuku } from './Catatan';
import { BarisPadat } from './Padat';

interface DaftarAwalProps {
  daftar: readonly BarisDaftarBuku[];
  /** The area that the list covers, as a part of a sentence. */
  lingkup: string;
  /**
   * Rules two things: the outage count at the right of a row, and the words in the header that
   * explain the order.
   */
  aksesGangguan: boolean;
  asal: AsalBuku;
  segar: Segar;
  onPilih: (baris: BarisDaftarBuku) => void;
}

/** The feeders of the area, to open the book of one. They keep the server's order. */
export function DaftarAwal({ daftar, lingkup, aksesGangguan, asal, segar, onPilih }: DaftarAwalProps) {
  // The list component takes sections, so all feeders go in as one without a title. The memo keeps
  // its identity until daftar changes.
  const seksi = useMemo(() => [{ title: '', data: daftar }], [daftar]);
  // Built again when the access or onPilih changes, so the caller should pass an onPilih that
  // keeps its identity. With access, a count of null is shown as 0; without it, the place at the
  // right stays empty.
  const baris = useMemo(
    () => (satu: BarisDaftarBuku) => (
      <BarisPadat
        judul={namaRapi(satu.nama)}
        keterangan={gabungTeks(' · ', [
          labelUlpBuku(satu),
          `${fmtAngka(satu.zona)} zona`,
          `${fmtAngka(satu.segmen)} segmen`,
        ])}
        kanan={aksesGangguan ? `${fmtAngka(satu.gangguan ?? 0)} ggn` : undefined}
        kananBawah={`${fmtAngka(satu.temuanTerbuka)} temuan`}
        onPress={() => onPilih(satu)}
      />
    ),
    [aksesGangguan, onPilih],
  );
  return (
    <DaftarSeksi
      seksi={seksi}
      kunci={kunciBaris}
      baris={baris}
      segar={segar}
      ruangBawah={60}
      ListHeaderComponent={
        <View style={gaya.kepala}>
          <Catatan {...asal} />
          <Text variant="keterangan">
            {`${fmtAngka(daftar.length)} penyulang di ${lingkup}${aksesGangguan ? ' · urut gangguan terbanyak pada periode' : ''}`}
          </Text>
        </View>
      }
      ListEmptyComponent={
        <KartuDasbor style={gaya.kosong}>
          <Text variant="keterangan">Tidak ada penyulang di wilayah ini.</Text>
        </KartuDasbor>
      }
    />
  );
}

const gaya = StyleSheet.create({
  kepala: { gap: JARAK, paddingHorizontal: TEPI, paddingBottom: JARAK },
  kosong: { marginHorizontal: TEPI },
});
