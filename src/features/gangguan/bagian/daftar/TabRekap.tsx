import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { KepalaTanggal } from '@/components/daftar/Baris';
import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { DiBawahKaca } from '@/components/daftar/LayarKaca';
import { RekapFilterBar } from '@/components/daftar/RekapFilterBar';
import { TEPI } from '@/components/daftar/ukuran';
import { useRekapFilter, type OpsiFilter } from '@/components/daftar/use-rekap-filter';
import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import type { BarisRekap } from '@/shared/dashboard/rekap-filter';
import { groupByTanggal, type Seksi } from '@/shared/dashboard/seksi';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';
import { formatTanggalLengkap } from '@/shared/util/wita';

import { hariGangguan, ringkasKategori } from '../../aturan/ringkas';
import type { BarisGangguan } from '../../rekaman';
import { WARNA_GANGGUAN, warnaKategori } from '../../warna';
import { KartuGangguan } from '../KartuGangguan';
import { KosongGangguan, Pemberitahuan } from './Pemberitahuan';
import type { TabProps } from './TabDashboard';

const FILTER: OpsiFilter<BarisGangguan> = {
  dimensions: ['ulp', 'penyulang', 'zona', 'pembuat'],
  cari: {
    placeholder: 'Cari nomor, penyulang, sebab…',
    teks: ({ idLaporan, penyulang, zona, segmen, kategoriNama, rincianSebab, deskripsi }) => [
      ...[idLaporan, penyulang, zona, segmen],
      ...[kategoriNama, rincianSebab, deskripsi],
    ],
  },
  bidang: (row): BarisRekap => ({
    status: String(row.kategoriKode),
    ulp: row.ulp,
    penyulang: row.penyulang,
    zona: row.zona,
    createdByName: row.createdByName,
  }),
};

/** The categories as the pills of the filter, the most frequent first. */
function pilKategori(rows: readonly BarisGangguan[]) {
  const kategori = new Map(ringkasKategori(rows).map(({ kode, nama }) => [String(kode), nama]));
  const kode = [...kategori.keys()];
  return {
    statusOptions: kode,
    statusLabel: (status: string) => kategori.get(status) ?? status,
    statusColor: Object.fromEntries(kode.map((satu) => [satu, warnaKategori(Number(satu))])),
  };
}

const gambarKepala = ({ title, data }: Seksi<BarisGangguan>) => (
  <KepalaTanggal
    label={title ? formatTanggalLengkap(title) : 'Tanpa tanggal'}
    jumlah={data.length}
    satuan="kejadian · WITA"
  />
);
const gambarBaris = (r: BarisGangguan) => <KartuGangguan r={r} />;

/** The outages day by day. */
export function TabRekap({ daftar, d, periode, segar }: TabProps) {
  const { hasil, filter } = useRekapFilter(d.tersaring, FILTER);
  const seksi = useMemo(() => groupByTanggal(hasil, hariGangguan), [hasil]);
  const pil = useMemo(() => pilKategori(d.tersaring), [d.tersaring]);
  const tetap = (
    <>
      <RekapFilterBar filter={filter} accent={WARNA_GANGGUAN.aksen} {...pil} />
      <View style={gaya.kabar}>
        <Pemberitahuan daftar={daftar} />
        <ChipSaringAktif {...d.chips} />
      </View>
    </>
  );
  return (
    <DiBawahKaca tetap={tetap}>
      <DaftarSeksi
        seksi={seksi}
        kepala={gambarKepala}
        baris={gambarBaris}
        saringan={`${filter.kunci} ${JSON.stringify(d.aktif)}`}
        segar={segar}
        ListEmptyComponent={
          <KosongGangguan
            daftar={daftar}
            periode={periode.label}
            saranFilter="Ubah atau hapus filter untuk melihat kejadian lain."
          />
        }
        ListFooterComponent={
          daftar.dibatalkan > 0 ? (
            <Text variant="keterangan" style={gaya.kaki}>
              {`${fmtAngka(daftar.dibatalkan)} kejadian dibatalkan tidak ditampilkan.`}
            </Text>
          ) : null
        }
      />
    </DiBawahKaca>
  );
}

const gaya = StyleSheet.create({
  kabar: { gap: spacing.md, paddingHorizontal: TEPI },
  kaki: { padding: spacing.lg, textAlign: 'center' },
});
