import { memo, useMemo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { KartuDetail, KisiData } from '@/components/detail/KartuDetail';
import type { LatLng } from '@/shared/geo/koordinat';
import { BilahKemajuan } from '@/shared/ui/BilahKemajuan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { bukaSegmen } from '../../alamat';
import {
  formatPanjang,
  KONDUKTOR_KOSONG,
  labelJenisJalur,
  labelKonduktor,
  rangkai,
  tergambar,
  waktuAman,
} from '../../format';
import type { BagianKonduktor, JtmLine, JtmSegmenDetail } from '../../rekaman';
import { titikSegmen, ukuranBentang, ukuranDariPangkal } from '../../rincian';
import { WARNA_JTM } from '../../warna';
import { CatatanRincian, GulirDetail, type KeadaanRincian } from './Kabar';
import { KartuJalur, KartuSegmen, KartuUkuran, Sel } from './KartuSegmen';
import { PosisiJaringan } from './PosisiJaringan';

interface DataUmumProps {
  record: JtmSegmenDetail;
  lines: readonly JtmLine[];
  warnaGaris: string;
}

export const DataUmum = memo(function DataUmum({ record, lines, warnaGaris }: DataUmumProps) {
  const titik = useMemo(() => titikSegmen(record), [record]);
  const coords = useMemo(() => titik.map(({ lat, lng }): LatLng => [lat, lng]), [titik]);
  const bentang = ukuranBentang(record);
  const jalur =
    titik.length > 0
      ? { keterangan: `${titik.length}/${record.tiang.length} titik tergambar` }
      : { kosong: 'Belum ada tiang berkoordinat di segmen ini.' };

  return (
    <GulirDetail>
      <KartuSegmen segmen={record} keterangan={record.urutanAwal === 0 ? 'Percabangan' : 'Saluran pangkal'} />
      <KartuJalur segmen={record} coords={coords} titik={titik} warnaGaris={warnaGaris} {...jalur} />
      <KartuUkuran segmen={record}>
        <Sel label="Bentang rata-rata" {...bentang.rataRata} />
        <Sel label="Bentang terpanjang" {...bentang.terpanjang} />
        <Sel label="Dari pangkal" penuh {...ukuranDariPangkal(record)} />
      </KartuUkuran>
      <KartuDetail judul="Konduktor">
        {record.konduktor.length === 0 && (
          <Text variant="keterangan">
            Belum ada bentang yang bisa dihitung — segmen ini butuh paling sedikit dua tiang berkoordinat.
          </Text>
        )}
        {record.konduktor.map((bagian) => (
          <PorsiKonduktor
            key={`${bagian.jenisKonduktor}|${bagian.luasPenampang}`}
            bagian={bagian}
            dari={record.panjangMeter}
          />
        ))}
      </KartuDetail>
      <PosisiJaringan record={record} lines={lines} onPilih={bukaSegmen} />
      <KartuDetail judul="Pencatatan">
        <KisiData>
          <Sel label="Dibuat" nilai={waktuAman(record.dibuat)} />
          <Sel label="Diperbarui" nilai={waktuAman(record.diperbarui)} />
        </KisiData>
      </KartuDetail>
    </GulirDetail>
  );
});

/** `dari` is the length of the whole segment. */
function PorsiKonduktor({ bagian, dari }: { bagian: BagianKonduktor; dari: number }) {
  const label = labelKonduktor(bagian.jenisKonduktor, bagian.luasPenampang);
  const porsi = dari > 0 ? bagian.panjangMeter / dari : 0;
  return (
    <View style={gaya.porsi}>
      <View style={gaya.baris}>
        <Text variant="label" warna={label ? 'teks' : 'redup'} numberOfLines={1} style={gaya.lebar}>
          {label || KONDUKTOR_KOSONG}
          <Text variant="keterangan" style={gaya.biasa}>{`  ·  ${bagian.bentang} bentang`}</Text>
        </Text>
        <Text variant="label" style={gaya.angka}>
          {formatPanjang(bagian.panjangMeter)}
          <Text variant="keterangan" style={gaya.biasa}>{`  ${Math.round(porsi * 100)}%`}</Text>
        </Text>
      </View>
      <BilahKemajuan bagian={Math.max(0.04, porsi)} warna={WARNA_JTM} />
    </View>
  );
}

interface RingkasanSajaProps extends KeadaanRincian {
  ringkas: JtmLine;
  warnaGaris: string;
}

/** The general tab from the user's list alone, while the server's record isn't there. */
export function RingkasanSaja({ ringkas, warnaGaris, memuat, ...keadaan }: RingkasanSajaProps) {
  const { redup } = useWarna();
  const kosong = tergambar(ringkas) ? undefined : 'Belum ada jalur untuk digambar di segmen ini.';
  return (
    <GulirDetail>
      {memuat ? (
        <View style={gaya.baris}>
          <ActivityIndicator size="small" color={redup} />
          <Text variant="keterangan">Memuat rincian tiang…</Text>
        </View>
      ) : (
        <CatatanRincian {...keadaan} />
      )}
      <KartuSegmen
        segmen={ringkas}
        keterangan={rangkai([labelJenisJalur(ringkas.jenisJalur), ringkas.urutanAwal === 0 && 'bercabang'])}
      />
      <KartuJalur segmen={ringkas} coords={ringkas.coords} warnaGaris={warnaGaris} kosong={kosong} />
      <KartuUkuran segmen={ringkas}>
        <Sel label="Konduktor" nilai={ringkas.konduktor.join(', ')} penuh />
      </KartuUkuran>
    </GulirDetail>
  );
}

const gaya = StyleSheet.create({
  porsi: { gap: spacing.sm },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  lebar: { flex: 1 },
  biasa: { fontWeight: '400' },
  angka: { fontVariant: ['tabular-nums'] },
});
