import { memo, useMemo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { KartuDetail, KisiData, Sel } from '@/components/detail/KartuDetail';
import { GulirDetail } from '@/components/detail/keadaan';
import { BilahKemajuan } from '@/shared/ui/BilahKemajuan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { bukaSegmen } from '../../alamat';
import { formatPanjang, KONDUKTOR_KOSONG, labelKonduktor, waktuAman } from '../../format';
import type { JtmLine } from '../../rekaman';
import type { BagianKonduktor, JtmSegmenDetail } from '../../rekaman-segmen';
import { jalurSegmen, jenisSegmen, ukuranBentang, ukuranDariPangkal } from '../../rincian';
import { WARNA_JTM } from '../../warna';
import { CatatanRincian, type KeadaanRincian } from './Kabar';
import { KartuJalur, KartuSegmen, KartuUkuran } from './KartuSegmen';
import { PosisiJaringan } from './PosisiJaringan';

interface DataUmumProps {
  /** The server's full record, or the summary from the user's list while that record isn't there. */
  segmen: JtmSegmenDetail | JtmLine;
  lines: readonly JtmLine[];
  warnaGaris: string;
  keadaan: KeadaanRincian;
}

/**
 * The general tab. Summary and full record share their first cards, so the map and the scroll position stay when the
 * record arrives.
 */
export function DataUmum({ segmen, lines, warnaGaris, keadaan }: DataUmumProps) {
  const lengkap = 'tiang' in segmen;
  const jalur = useMemo(() => jalurSegmen(segmen), [segmen]);
  return (
    <GulirDetail>
      {!lengkap && (keadaan.memuat ? <MemuatRincian /> : <CatatanRincian {...keadaan} />)}
      <KartuSegmen segmen={segmen} keterangan={jenisSegmen(segmen)} />
      <KartuJalur segmen={segmen} warnaGaris={warnaGaris} {...jalur} />
      {lengkap ? (
        <KartuRincian record={segmen} lines={lines} />
      ) : (
        <KartuUkuran segmen={segmen}>
          <Sel label="Konduktor" nilai={segmen.konduktor.join(', ')} penuh />
        </KartuUkuran>
      )}
    </GulirDetail>
  );
}

function MemuatRincian() {
  const { redup } = useWarna();
  return (
    <View style={gaya.baris}>
      <ActivityIndicator size="small" color={redup} />
      <Text variant="keterangan">Memuat rincian tiang…</Text>
    </View>
  );
}

interface KartuRincianProps {
  record: JtmSegmenDetail;
  lines: readonly JtmLine[];
}

/** The cards that need the full record. */
const KartuRincian = memo(function KartuRincian({ record, lines }: KartuRincianProps) {
  const bentang = ukuranBentang(record);
  return (
    <>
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
    </>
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

const gaya = StyleSheet.create({
  porsi: { gap: spacing.sm },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  lebar: { flex: 1 },
  biasa: { fontWeight: '400' },
  angka: { fontVariant: ['tabular-nums'] },
});
