import SearchX from 'lucide-react-native/icons/search-x';
import { useMemo } from 'react';

import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { EmptyState } from '@/components/daftar/EmptyState';
import { DiBawahKaca } from '@/components/daftar/LayarKaca';
import { RekapFilterBar, type PilStatus } from '@/components/daftar/RekapFilterBar';
import { useRekapFilter, type OpsiFilter } from '@/components/daftar/use-rekap-filter';
import type { KunciRekap } from '@/shared/dashboard/rekap-filter';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

import { normalizeRequestStatus, REQUEST_STATUSES, STATUS_LABEL_ID } from '../../aturan/model';
import type { BarisPengajuan } from '../../aturan/rekap';
import { WARNA_STATUS } from '../../warna';
import { BarisRekapPengajuan } from './BarisRekapPengajuan';
import type { DaftarPengajuan } from './DashboardPengajuan';
import { TanpaPengajuan } from './keadaan';

const PIL: PilStatus = {
  statusOptions: REQUEST_STATUSES,
  statusLabel: (status) => STATUS_LABEL_ID[normalizeRequestStatus(status)],
  statusColor: WARNA_STATUS,
};

const DIMENSI_ULP: readonly KunciRekap[] = ['penyulang', 'zona', 'segmen', 'kapasitas', 'pembuat'];
const filter = (dimensions: readonly KunciRekap[]): OpsiFilter<BarisPengajuan> => ({
  dimensions,
  cari: {
    placeholder: 'Cari kode, penyulang, alamat, pengaju…',
    teks: (row) => [row.kode, row.idRequest, row.penyulang, row.alamat, row.createdByName],
  },
});
const FILTER = filter(DIMENSI_ULP);
const FILTER_UP3 = filter(['ulp', ...DIMENSI_ULP]);

/** Every request of the period, in the server's order. */
export function RekapPengajuan({ daftar }: { daftar: DaftarPengajuan }) {
  const { mode, items, memuat, gagal, segar, periode } = daftar;
  const { hasil, filter: saring } = useRekapFilter(items, useUlpScope().isUp3Level ? FILTER_UP3 : FILTER);
  const seksi = useMemo(() => [{ title: '', data: hasil }], [hasil]);
  const baris = useMemo(() => (row: BarisPengajuan) => <BarisRekapPengajuan mode={mode} row={row} />, [mode]);
  function kosong() {
    if (memuat) return <KeadaanMemuat />;
    if (items.length === 0) {
      return <TanpaPengajuan gagal={gagal} periode={periode.label} onCobaLagi={() => void segar.mulai()} />;
    }
    return (
      <EmptyState
        Icon={SearchX}
        variant="compact"
        title="Tidak ada yang cocok"
        subtitle="Ubah atau hapus filter untuk melihat pengajuan lain."
      />
    );
  }
  return (
    <DiBawahKaca tetap={<RekapFilterBar filter={saring} {...PIL} />}>
      <DaftarSeksi
        seksi={seksi}
        baris={baris}
        saringan={`${periode.label} ${saring.kunci}`}
        segar={segar}
        ListEmptyComponent={kosong()}
      />
    </DiBawahKaca>
  );
}
