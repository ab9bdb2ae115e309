import { router } from 'expo-router';
import { useCallback, useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { KepalaHari, TombolModeDaftar } from '@/components/daftar/Baris';
import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { TidakCocok } from '@/components/daftar/KosongKatalog';
import { KosongPeriode } from '@/components/daftar/KosongPeriode';
import { DiBawahKaca } from '@/components/daftar/LayarKaca';
import { RekapFilterBar, type PilStatus } from '@/components/daftar/RekapFilterBar';
import { useRekapFilter } from '@/components/daftar/use-rekap-filter';
import { useKurangPassword } from '@/shared/auth/tanya-password';
import { useBisaTanya } from '@/shared/auth/use-bisa-tanya';
import { groupByTanggal, type Seksi } from '@/shared/dashboard/seksi';
import { labelStatusLaporan } from '@/shared/dashboard/status-laporan';
import { useModeDaftar } from '@/shared/dashboard/use-mode';
import { usePendingFotoOverrideBatch } from '@/shared/foto-queue/hooks';
import type { BarisLaporan } from '@/shared/laporan/baris-daftar';
import { DRAFT_FLAG } from '@/shared/offline/merge-pending';
import type { ModulKerja } from '@/shared/schemas/modul';
import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';
import { useLaporanSyncStatusBatch } from '@/shared/sync/hooks-laporan';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';

import { alamatDetail, alamatDraf } from '../alamat';
import { RowItemBase, GridItemBase } from './ItemLaporan';
import type { Rekap } from './rekap';
import type { Daftar } from './use-daftar-laporan';

const PIL_STATUS: PilStatus = {
  statusOptions: ['DRAFT', 'PENDING', 'REJECT', 'REVISION', 'CLOSED'],
  statusLabel: labelStatusLaporan,
  statusColor: STATUS_TEMUAN_COLOR,
};

const gambarKepala = (seksi: Seksi<unknown>) => <KepalaHari seksi={seksi} />;

/** A draft goes back into the form. Every other row has a detail, also one that the server doesn't know yet. */
function bukaLaporan(modul: ModulKerja, row: BarisLaporan): void {
  const draftId = row[DRAFT_FLAG];
  if (draftId) router.push(alamatDraf(modul, draftId));
  else if (row.id) router.push(alamatDetail(modul, row.id));
}

/** The tab "Rekap Data": the reports by day, as rows or as a grid of photos, under a filter bar. */
export function RekapLaporan<T extends BarisLaporan>({ daftar, rekap }: { daftar: Daftar<T>; rekap: Rekap<T> }) {
  const { modul, periode, rows, memuat, terjawab, segar } = daftar;
  const { hasil, filter } = useRekapFilter(rows, rekap.filter);
  const seksi = useMemo(() => groupByTanggal(hasil, ({ tanggal }) => tanggal), [hasil]);
  const [mode, setMode] = useModeDaftar();

  // Each item gets its own entries of these maps, so that a change in a queue redraws only that item.
  const antre = usePendingFotoOverrideBatch();
  const sync = useLaporanSyncStatusBatch();
  const onOpenItem = useCallback((row: T) => bukaLaporan(modul, row), [modul]);
  const gambar = useMemo(() => {
    const props = (row: T) => ({ row, rekap, onOpenItem, antre: antre.get(row.id), syncStatus: sync.get(row.id) });
    return { baris: (row: T) => <RowItemBase {...props(row)} />, kartu: (row: T) => <GridItemBase {...props(row)} /> };
  }, [rekap, onOpenItem, antre, sync]);

  const tombolMode = rekap.foto && <TombolModeDaftar mode={mode} onChange={setMode} />;
  return (
    <DiBawahKaca tetap={<RekapFilterBar filter={filter} {...PIL_STATUS} aksiKanan={tombolMode} />}>
      <DaftarSeksi
        seksi={seksi}
        saringan={`${periode.label} ${filter.kunci}`}
        kepala={gambarKepala}
        baris={gambar.baris}
        kartu={rekap.foto && mode === 'grid' ? gambar.kartu : undefined}
        segar={segar}
        ListEmptyComponent={
          memuat ? (
            <KeadaanMemuat pesan="Memuat laporan..." style={gaya.memuat} />
          ) : rows.length > 0 ? (
            <Tersaring />
          ) : (
            <KosongLaporan {...rekap.kosong} terjawab={terjawab} />
          )
        }
      />
    </DiBawahKaca>
  );
}

function Tersaring() {
  // The phone may have only a part of the period. Whoever took that for all would do the same work twice.
  const bisaTanya = useBisaTanya();
  const sebab = useKurangPassword() ? 'Password belum dimasukkan' : 'Anda sedang offline';
  return <TidakCocok pesan={bisaTanya ? undefined : `${sebab} — laporan lain mungkin ada di server.`} />;
}

/** Stands for the reports of a period when the phone has none to show. */
export const KosongLaporan = (props: Rekap<unknown>['kosong'] & { terjawab: boolean }) => (
  <KosongPeriode judul="Belum ada laporan" {...props} />
);

const gaya = StyleSheet.create({
  memuat: { paddingVertical: 96 },
});
