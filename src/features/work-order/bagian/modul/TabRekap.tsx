import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import { memo, useCallback, useMemo } from 'react';

import { KepalaTanggal, TombolModeDaftar } from '@/components/daftar/Baris';
import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { EmptyState } from '@/components/daftar/EmptyState';
import { DiBawahKaca } from '@/components/daftar/LayarKaca';
import { RekapFilterBar, type PilStatus } from '@/components/daftar/RekapFilterBar';
import { useRekapFilter, type OpsiFilter } from '@/components/daftar/use-rekap-filter';
import { useModeDaftar } from '@/shared/dashboard/use-mode';
import { useTerhubung } from '@/shared/network/net';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { tambahHari } from '@/shared/util/hari-teks';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { formatTanggalLengkap } from '@/shared/util/wita';

import { hitungTerlambat } from '../../aturan';
import type { WorkOrder } from '../../rekaman';
import { kelompokWoPerTanggal, teksCariWo, URUTAN_STATUS_WO, type KelompokWo, type SeksiWo } from '../../statistik';
import { labelStatusWo } from '../../status';
import { WARNA_TITIK_STATUS_WO } from '../../warna';
import { KartuGridWo, KartuWo } from './KartuWo';
import type { TabModulProps } from './TabDashboard';

const CARI = { placeholder: 'Cari kode, gardu, segmen, catatan…', teks: teksCariWo };
const FILTER: Record<KelompokWo, OpsiFilter<WorkOrder>> = {
  GARDU: { dimensions: ['up3', 'ulp'], cari: CARI },
  JARINGAN: { dimensions: ['up3', 'ulp', 'penyulang'], cari: CARI },
};
const PIL: PilStatus = {
  statusOptions: URUTAN_STATUS_WO,
  statusLabel: labelStatusWo,
  statusColor: WARNA_TITIK_STATUS_WO,
};

/** The work orders one by one, under the day on which they were made. */
export const TabRekap = memo(function TabRekap(props: TabModulProps) {
  const { kelompok, rows, aksen, memuat, segar, onOpen } = props;
  const terhubung = useTerhubung();
  const hariIni = useHariIniWita();
  const [mode, setMode] = useModeDaftar();
  const { hasil, filter } = useRekapFilter(rows, FILTER[kelompok]);
  const seksi = useMemo(() => kelompokWoPerTanggal(hasil), [hasil]);

  const kepala = useCallback(
    ({ title, data }: SeksiWo) => (
      <KepalaTanggal
        label={title ? formatTanggalLengkap(title) : 'Tanpa tanggal'}
        sub={title === hariIni ? 'Hari ini' : title === tambahHari(hariIni, -1) ? 'Kemarin' : undefined}
        jumlah={data.length}
        satuan="WO"
      />
    ),
    [hariIni],
  );
  const baris = useCallback(
    (wo: WorkOrder) => <KartuWo wo={wo} terlambat={hitungTerlambat(wo, hariIni)} onPress={onOpen} />,
    [hariIni, onOpen],
  );
  const kartu = useCallback(
    (wo: WorkOrder) => <KartuGridWo key={wo.id} wo={wo} terlambat={hitungTerlambat(wo, hariIni)} onPress={onOpen} />,
    [hariIni, onOpen],
  );

  function kosong() {
    if (memuat) return <KeadaanMemuat pesan="Memuat Work Order…" />;
    const tersaring = rows.length > 0;
    const pesan = tersaring
      ? 'Tidak ada yang cocok dengan saringan.'
      : terhubung
        ? 'Belum ada Work Order pada periode yang dipilih.'
        : 'Anda sedang offline — data muncul setelah koneksi kembali';
    return (
      <EmptyState
        Icon={ClipboardList}
        variant={tersaring || terhubung ? 'compact' : 'error'}
        title="Belum ada Work Order"
        subtitle={pesan}
      />
    );
  }

  return (
    <DiBawahKaca
      tetap={
        <RekapFilterBar
          filter={filter}
          {...PIL}
          accent={aksen}
          aksiKanan={<TombolModeDaftar mode={mode} onChange={setMode} />}
        />
      }
    >
      <DaftarSeksi
        seksi={seksi}
        kepala={kepala}
        baris={baris}
        kartu={mode === 'grid' ? kartu : undefined}
        saringan={filter.kunci}
        segar={segar}
        ruangBawah={40}
        ListEmptyComponent={kosong()}
      />
    </DiBawahKaca>
  );
});
