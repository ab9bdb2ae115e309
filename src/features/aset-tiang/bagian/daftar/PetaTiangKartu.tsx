import { useMemo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { KartuDashboard } from '@/components/dasbor/KartuDashboard';
import { JalurMap } from '@/features/aset-jtm/bagian/JalurMap';
import type { GarisJalur } from '@/features/aset-jtm/jalur-peta';
import { cobaLagi } from '@/shared/ui/coba-lagi';
import { Text } from '@/shared/ui/Text';
import { Titik } from '@/shared/ui/Titik';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { PUTIH } from '@/shared/ui/warna';
import { fmtAngka } from '@/shared/util/angka';

import { bukaTiang } from '../../alamat';
import type { SaringanTiang } from '../../api';
import { useTitikTiang } from '../../data';
import { KATEGORI_TIANG, type JawabanTitik } from '../../rekaman';
import { warnaTiang } from '../../warna';

const TINGGI_PETA = 260;
/** From this many points on, the map can't show each of them. */
const BANYAK_TITIK = 4000;
const TANPA_GARIS: readonly GarisJalur[] = [];

function keteranganTitik(jawaban: JawabanTitik | undefined, memuat: boolean): string {
  if (!jawaban) return memuat ? 'Memuat titik…' : 'Titik gagal dimuat';
  const { count, total } = jawaban;
  return `${fmtAngka(count)} titik${total > count ? ` dari ${fmtAngka(total)}` : ''}`;
}

/** Where the poles stand that match the filter. A tap on one opens it. */
export function PetaTiangKartu({ saringan }: { saringan: SaringanTiang }) {
  const { data, isLoading, muatLagi } = useTitikTiang(saringan);
  return (
    <KartuDashboard judul="Peta Tiang" kanan={keteranganTitik(data, isLoading)}>
      {data ? (
        <IsiPeta {...data} />
      ) : isLoading ? (
        <ActivityIndicator style={gaya.memuat} />
      ) : (
        <>
          <Text variant="keterangan">Titik tiang belum bisa dimuat.</Text>
          <Tombol label="Coba lagi" rupa="garis" ukuran="kecil" onPress={() => cobaLagi(muatLagi)} style={gaya.ulang} />
        </>
      )}
    </KartuDashboard>
  );
}

function IsiPeta({ count, titik }: JawabanTitik) {
  const semua = useMemo(
    () => titik.map(([id, lat, lng, , kategori]) => ({ id, lat, lng, color: warnaTiang(kategori) })),
    [titik],
  );
  if (semua.length === 0) {
    return (
      <Text variant="keterangan">
        Tidak ada tiang berkoordinat untuk dipetakan. Begitu ada yang lolos saringan, titiknya muncul di sini.
      </Text>
    );
  }
  return (
    <>
      {/* A map fits its points only when it is made, so other points get a new one. */}
      <JalurMap
        key={`${semua.length}:${semua[0]?.id}:${semua.at(-1)?.id}`}
        garis={TANPA_GARIS}
        titik={semua}
        height={TINGGI_PETA}
        judul="Peta Tiang"
        onPilihTitik={bukaTiang}
      />
      {count > BANYAK_TITIK && (
        <Text variant="keterangan">
          Sejauh ini yang tergambar adalah sebarannya — tiang yang saling menimpa dijarangkan. Perbesar peta untuk
          melihat semuanya.
        </Text>
      )}
      <View style={gaya.legenda}>
        {KATEGORI_TIANG.map((kategori) => (
          <View key={kategori} style={gaya.butir}>
            <View style={gaya.tepi}>
              <Titik warna={warnaTiang(kategori)} />
            </View>
            <Text variant="keterangan">Tiang {kategori}</Text>
          </View>
        ))}
        <Text variant="keterangan" style={gaya.petunjuk}>
          tap titik untuk detail
        </Text>
      </View>
    </>
  );
}

const gaya = StyleSheet.create({
  memuat: { height: TINGGI_PETA },
  ulang: { alignSelf: 'flex-start' },
  legenda: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.lg },
  butir: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  /** The white rim that a pole has on the map, whose colours don't follow the theme. */
  tepi: { padding: 1, borderRadius: radius.full, backgroundColor: PUTIH },
  petunjuk: { marginLeft: 'auto' },
});
