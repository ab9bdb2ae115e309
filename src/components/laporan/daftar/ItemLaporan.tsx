import { memo } from 'react';
import { StyleSheet } from 'react-native';

import { JudulBaris, KerangkaBaris, LajurBaris, TeksBaris, TeksKecil, TeksStatus } from '@/components/daftar/Baris';
import { KartuGrid, ThumbBox } from '@/components/daftar/KartuGrid';
import { LaporanIdLabel } from '@/components/sync/LaporanIdLabel';
import { LaporanSyncBadge } from '@/components/sync/LaporanSyncBadge';
import { labelStatusLaporan, menungguHari, peranPembuat, warnaMenungguTema } from '@/shared/dashboard/status-laporan';
import type { PendingFotoOverride } from '@/shared/foto-queue/hooks';
import type { BarisLaporan } from '@/shared/laporan/baris-daftar';
import { DRAFT_FLAG, DRAFT_THUMB, PENDING_FLAG, REFUSED_FLAG } from '@/shared/offline/merge-pending';
import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';
import type { LaporanSyncStatus } from '@/shared/sync/hooks-laporan';
import { useWarna } from '@/shared/ui/tema';
import { jamLokal } from '@/shared/util/hari';
import { toProperCase } from '@/shared/util/teks';
import { useSekarang } from '@/shared/util/use-sekarang';

import type { Rekap } from './rekap';

interface Props<T> {
  row: T;
  rekap: Rekap<T>;
  antre: PendingFotoOverride | undefined;
  syncStatus: LaporanSyncStatus | undefined;
  onOpenItem: (row: T) => void;
}

function alamatFoto<T extends BarisLaporan>({ row, rekap, antre }: Props<T>, untuk: 'baris' | 'kartu') {
  return row[DRAFT_THUMB] ?? rekap.foto?.alamat(row, untuk, antre);
}

function Baris<T extends BarisLaporan>(props: Props<T>) {
  const { row, rekap, syncStatus, onOpenItem } = props;
  const { judul, teks, alamat, rincian, catatan } = rekap.isi(row);
  const nama = (rekap.nama ?? toProperCase)(row.createdByName ?? row.createdByEmail ?? '') || '—';
  const peran = peranPembuat(row);
  const draft = !!row[DRAFT_FLAG];
  const belumBernomor = !row[REFUSED_FLAG] && (draft || row[PENDING_FLAG] || !row.idLaporan?.trim());
  return (
    <KerangkaBaris
      foto={rekap.foto && <ThumbBox uri={alamatFoto(props, 'baris')} Icon={rekap.foto.Icon} />}
      onPress={() => onOpenItem(row)}
    >
      <LajurBaris kanan={<StatusLaporan row={row} syncStatus={syncStatus} />}>
        <JudulBaris lanjutan={alamat}>{judul}</JudulBaris>
      </LajurBaris>
      <LajurBaris kanan={<TeksKecil>{jamLokal(row.createdAt)}</TeksKecil>}>
        {rincian ?? <TeksBaris>{teks}</TeksBaris>}
      </LajurBaris>
      <LajurBaris
        kanan={
          <>
            {belumBernomor && <LaporanIdLabel draft={draft} pending={!draft} style={gaya.nomor} />}
            {catatan ? <TeksKecil>{catatan}</TeksKecil> : null}
          </>
        }
      >
        <TeksKecil>{peran ? `${nama} · ${peran}` : nama}</TeksKecil>
      </LajurBaris>
    </KerangkaBaris>
  );
}

function Kartu<T extends BarisLaporan>(props: Props<T>) {
  const { row, rekap, syncStatus, onOpenItem } = props;
  const { judul, teks } = rekap.isi(row);
  return (
    <KartuGrid
      uri={alamatFoto(props, 'kartu')}
      judul={judul}
      keterangan={teks}
      status={<StatusLaporan row={row} syncStatus={syncStatus} />}
      jam={jamLokal(row.createdAt)}
      onPress={() => onOpenItem(row)}
    />
  );
}

// `memo` forgets a component's type parameter.
export const RowItemBase = memo(Baris) as typeof Baris;
export const GridItemBase = memo(Kartu) as typeof Kartu;

/** What of the report is still on the phone, its status, and for how long it has waited for its review. */
function StatusLaporan({ row, syncStatus }: Pick<Props<BarisLaporan>, 'row' | 'syncStatus'>) {
  const palet = useWarna();
  const hari = menungguHari(row, useSekarang()) ?? 0;
  if (row[REFUSED_FLAG]) return <TeksStatus label="Ditolak server" warna={palet.bahaya} />;
  return (
    <>
      <LaporanSyncBadge status={syncStatus} />
      <TeksStatus label={labelStatusLaporan(row.status)} warna={STATUS_TEMUAN_COLOR[row.status ?? ''] ?? palet.pudar} />
      {hari > 0 && <TeksStatus label={`${hari} hari`} warna={warnaMenungguTema(hari, palet)} />}
    </>
  );
}

const gaya = StyleSheet.create({
  nomor: { fontSize: 11.5, lineHeight: 16 },
});
