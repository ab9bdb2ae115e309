import type { PilStatus } from '@/components/daftar/RekapFilterBar';
import type { OpsiFilter } from '@/components/daftar/use-rekap-filter';
import { RekapPerHari } from '@/components/dasbor/RekapPerHari';
import type { Dasbor } from '@/components/dasbor/use-dasbor';
import type { BarisRekap } from '@/shared/dashboard/rekap-filter';

import type { BarisAntrean } from '../../aturan/antrean';
import { LABEL_STATUS, statusBaris, tanggalLaporan, type StatusBaris } from '../../daftar';
import type { DaftarInspeksi } from '../../data/daftar';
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

const gambarBaris = (r: BarisAntrean) => <BarisLaporan r={r} />;

interface TabRekapProps {
  tier: Tier;
  daftar: DaftarInspeksi;
  /** The dashboard, whose filter narrows this tab too. */
  d: Dasbor<BarisAntrean>;
  periode: string;
}

/** The inspections by day, the cancelled ones too. */
export function TabRekap({ tier, daftar, d, periode }: TabRekapProps) {
  return (
    <RekapPerHari
      d={d}
      filter={FILTER}
      pil={PIL}
      hari={tanggalLaporan}
      baris={gambarBaris}
      kabar={<Pemberitahuan daftar={daftar} />}
      kosong={
        <KosongInspeksi
          tier={tier}
          daftar={daftar}
          periode={periode}
          saranFilter={daftar.rows.length > 0 && 'Ubah atau hapus filter untuk melihat laporan lain.'}
        />
      }
      segar={daftar.segar}
    />
  );
}
