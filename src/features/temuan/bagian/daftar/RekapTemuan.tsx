import { router } from 'expo-router';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { useMemo } from 'react';

import { KepalaHari, TombolModeDaftar } from '@/components/daftar/Baris';
import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { EmptyState } from '@/components/daftar/EmptyState';
import { DiBawahKaca } from '@/components/daftar/LayarKaca';
import { RekapFilterBar, type PilStatus } from '@/components/daftar/RekapFilterBar';
import type { Segar } from '@/components/daftar/segar';
import { useRekapFilter, type OpsiFilter } from '@/components/daftar/use-rekap-filter';
import { DashboardSkeleton } from '@/components/dasbor/DashboardSkeleton';
import { CatatanSaatOffline } from '@/components/dasbor/GulirDasbor';
import { alamatDetail, alamatDraf } from '@/components/laporan/alamat';
import { useAlamatGarduPS } from '@/features/gardu/data/replika';
import { groupByTanggal, type Seksi } from '@/shared/dashboard/seksi';
import { useModeDaftar } from '@/shared/dashboard/use-mode';
import { DRAFT_FLAG } from '@/shared/offline/merge-pending';
import { STATUS_TEMUAN } from '@/shared/schemas/status';
import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';
import { useLaporanSyncStatusBatch } from '@/shared/sync/hooks-laporan';

import { tanggalTemuan, type BarisTemuan } from '../../daftar';
import { labelStatusTemuan } from '../../status';
import { TemuanRowItemBase, TemuanGridItemBase } from './ItemTemuan';
import { KosongTemuan } from './KosongTemuan';

const PIL_STATUS: PilStatus = {
  statusOptions: STATUS_TEMUAN.filter((status) => status !== 'ON_PROGRESS'),
  statusLabel: labelStatusTemuan,
  statusColor: STATUS_TEMUAN_COLOR,
};
const FILTER: OpsiFilter<BarisTemuan> = {
  dimensions: ['up3', 'ulp', 'penyulang', 'zona', 'segmen', 'klasifikasi', 'itemPekerjaan'],
};

const gambarKepala = (seksi: Seksi<unknown>) => <KepalaHari seksi={seksi} satuan="temuan" />;

/** A draft goes back into the form. Every other row has a screen, also one that the server doesn't know yet. */
function buka(row: BarisTemuan): void {
  const draftId = row[DRAFT_FLAG];
  router.push(draftId ? alamatDraf('temuan', draftId) : alamatDetail('temuan', row.id));
}

interface RekapTemuanProps {
  rows: readonly BarisTemuan[];
  memuat: boolean;
  terjawab: boolean;
  segar: Segar;
  labelPeriode: string;
}

/** The findings by day, as rows or as a grid of photos, under a filter bar. */
export function RekapTemuan({ rows, memuat, terjawab, segar, labelPeriode }: RekapTemuanProps) {
  const { hasil, filter } = useRekapFilter(rows, FILTER);
  const seksi = useMemo(() => groupByTanggal(hasil, tanggalTemuan), [hasil]);
  const [mode, setMode] = useModeDaftar();
  const alamat = useAlamatGarduPS(useMemo(() => rows.some(({ asetGarduId }) => !!asetGarduId), [rows]));
  const sync = useLaporanSyncStatusBatch();
  const gambar = useMemo(
    () => ({
      baris: (row: BarisTemuan) => (
        <TemuanRowItemBase
          row={row}
          alamat={row.asetGarduId && alamat.get(row.asetGarduId)}
          sync={sync.get(row.id)}
          onBuka={buka}
        />
      ),
      kartu: (row: BarisTemuan) => <TemuanGridItemBase key={row.id} row={row} onBuka={buka} />,
    }),
    [alamat, sync],
  );
  return (
    <DiBawahKaca
      tetap={
        <RekapFilterBar
          filter={filter}
          {...PIL_STATUS}
          aksiKanan={<TombolModeDaftar mode={mode} onChange={setMode} />}
        />
      }
    >
      <DaftarSeksi
        seksi={seksi}
        saringan={`${labelPeriode} ${filter.kunci}`}
        kepala={gambarKepala}
        baris={gambar.baris}
        kartu={mode === 'grid' ? gambar.kartu : undefined}
        segar={segar}
        ListEmptyComponent={
          memuat ? (
            <DashboardSkeleton />
          ) : rows.length > 0 ? (
            <EmptyState Icon={TriangleAlert} variant="compact" title="Tidak ada temuan pada status ini." />
          ) : (
            <KosongTemuan terjawab={terjawab} />
          )
        }
        ListFooterComponent={
          rows.length > 0 ? (
            <CatatanSaatOffline>Anda sedang offline · data mungkin tidak terbaru</CatatanSaatOffline>
          ) : null
        }
      />
    </DiBawahKaca>
  );
}
