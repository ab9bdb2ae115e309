import { StyleSheet, View } from 'react-native';

import { KepalaTanggal } from '@/components/daftar/Baris';
import { TEPI } from '@/components/daftar/ukuran';
import { KartuBaris } from '@/components/dasbor/KartuBaris';
import { Chip } from '@/shared/ui/Chip';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { sebutZona } from '@/shared/util/kunci-wilayah';
import { namaRapi } from '@/shared/util/nama-rapi';

import type { KategoriCakupan } from '../../aturan/cakupan';
import { kelompokPerZona, URUT_KATEGORI, type BarisUmurSegmen } from '../../aturan/rincian';
import { KATEGORI_UMUR } from '../../warna';
import { BarisSegmenUI } from './BarisSegmen';
import { Kosong } from './Kosong';

interface TabSegmenProps {
  baris: readonly BarisUmurSegmen[];
  /** Only segments of this class show. */
  saringUmur: KategoriCakupan | null;
  onSaringUmur: (kategori: KategoriCakupan | null) => void;
  /** Is given the id of a patrol. */
  onBuka: (sesiId: string) => void;
}

/** Every segment of a feeder by its zone, with the way to its last patrol. */
export function TabSegmen({ baris, saringUmur, onSaringUmur, onBuka }: TabSegmenProps) {
  const tampil = saringUmur ? baris.filter(({ kategori }) => kategori === saringUmur) : baris;
  return (
    <>
      <GulirSamping style={gaya.saringan} contentContainerStyle={gaya.chip}>
        <Chip
          label="Semua"
          ujung={<Jumlah>{baris.length}</Jumlah>}
          terpilih={saringUmur === null}
          onPress={() => onSaringUmur(null)}
        />
        {URUT_KATEGORI.map((kategori) => (
          <Chip
            key={kategori}
            label={KATEGORI_UMUR[kategori].label}
            awal={<View style={[gaya.titik, { backgroundColor: KATEGORI_UMUR[kategori].warna }]} />}
            ujung={<Jumlah>{baris.filter((satu) => satu.kategori === kategori).length}</Jumlah>}
            terpilih={saringUmur === kategori}
            onPress={() => onSaringUmur(saringUmur === kategori ? null : kategori)}
          />
        ))}
      </GulirSamping>
      {tampil.length === 0 ? (
        <Kosong judul="Tidak ada segmen" keterangan="Ubah saringan umur atau zona." />
      ) : (
        kelompokPerZona(tampil).map((kelompok) => (
          <View key={kelompok.baris[0]!.kunci}>
            <View style={gaya.kepala}>
              <KepalaTanggal label={judulZona(kelompok.zona)} jumlah={kelompok.baris.length} satuan="segmen" />
            </View>
            <KartuBaris rows={kelompok.baris} kunci={({ kunci }) => kunci}>
              {(satu) => {
                const terakhir = satu.stat?.terakhir.inspeksiId;
                return <BarisSegmenUI baris={satu} onBuka={terakhir ? () => onBuka(terakhir) : undefined} />;
              }}
            </KartuBaris>
          </View>
        ))
      )}
    </>
  );
}

const judulZona = (zona: string) => (zona ? sebutZona(namaRapi(zona)) : 'Tanpa zona');

function Jumlah({ children }: { children: number }) {
  return <Text variant="keterangan">{String(children)}</Text>;
}

const gaya = StyleSheet.create({
  saringan: { marginHorizontal: -TEPI },
  chip: { gap: spacing.sm, paddingHorizontal: TEPI },
  titik: { width: 9, height: 9, borderRadius: radius.full },
  kepala: { marginHorizontal: -TEPI },
});
