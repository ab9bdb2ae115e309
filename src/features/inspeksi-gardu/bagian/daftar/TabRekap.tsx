import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { KepalaTanggal } from '@/components/daftar/Baris';
import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { DiBawahKaca } from '@/components/daftar/LayarKaca';
import { RekapFilterBar, type PilStatus } from '@/components/daftar/RekapFilterBar';
import type { Segar } from '@/components/daftar/segar';
import { TEPI } from '@/components/daftar/ukuran';
import { useRekapFilter, type OpsiFilter } from '@/components/daftar/use-rekap-filter';
import { ChipSaringAktif } from '@/components/dasbor/ChipSaringAktif';
import type { Dasbor } from '@/components/dasbor/use-dasbor';
import type { BarisRekap } from '@/shared/dashboard/rekap-filter';
import { groupByTanggal, type Seksi } from '@/shared/dashboard/seksi';
import { spacing } from '@/shared/ui/token';
import { formatTanggalLengkap } from '@/shared/util/wita';

import type { BarisAntrean } from '../../aturan/antrean';
import type { DaftarInspeksi } from '../../data/daftar';
import { LABEL_STATUS, statusBaris, tanggalLaporan, type StatusBaris } from '../../daftar';
import type { Tier } from '../../rekaman';
import { WARNA_STATUS } from '../../warna';
import { BarisLaporan } from './BarisLaporan';
import { KosongInspeksi, Pemberitahuan } from './Pemberitahuan';

const FILTER: OpsiFilter<BarisAntrean> = {
  dimensions: ['ulp', 'penyulang', 'kodeGardu', 'pembuat'],
  cari: {
    placeholder: 'Cari gardu, penyulang, IGD, petugas…',
    teks: ({ kodeGardu, namaGardu, penyulang, idLaporan, petugas }) => [
      kodeGardu,
      namaGardu,
      penyulang,
      idLaporan,
      petugas,
    ],
  },
  bidang: (row): BarisRekap => ({
    status: statusBaris(row),
    createdByName: row.petugas,
    ulp: row.ulp,
    penyulang: row.penyulang,
    kodeGardu: row.kodeGardu,
  }),
};

const PIL: PilStatus = {
  statusOptions: Object.keys(LABEL_STATUS),
  statusLabel: (status) => LABEL_STATUS[status as StatusBaris] ?? status,
  statusColor: WARNA_STATUS,
};

const gambarKepala = ({ title, data }: Seksi<BarisAntrean>) => (
  <KepalaTanggal label={title ? formatTanggalLengkap(title) : 'Tanpa tanggal'} jumlah={data.length} />
);
const gambarBaris = (r: BarisAntrean) => <BarisLaporan r={r} />;

interface TabRekapProps {
  tier: Tier;
  daftar: DaftarInspeksi;
  /** Its filter narrows this tab too. */
  d: Dasbor<BarisAntrean>;
  periode: string;
  segar: Segar;
}

/** The inspections by day, the cancelled ones too. */
export function TabRekap({ tier, daftar, d, periode, segar }: TabRekapProps) {
  const { hasil, filter } = useRekapFilter(d.tersaring, FILTER);
  const seksi = useMemo(() => groupByTanggal(hasil, tanggalLaporan), [hasil]);
  const tetap = (
    <>
      <RekapFilterBar filter={filter} {...PIL} />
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
          <KosongInspeksi
            {...{ tier, periode }}
            memuat={daftar.memuat}
            saranFilter={daftar.rows.length > 0 && 'Ubah atau hapus filter untuk melihat laporan lain.'}
          />
        }
      />
    </DiBawahKaca>
  );
}

const gaya = StyleSheet.create({ kabar: { gap: spacing.md, paddingHorizontal: TEPI } });
