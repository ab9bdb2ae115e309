import type { ReactNode } from 'react';

import { CreateFAB } from '@/components/daftar/CreateFAB';
import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { pitaDaftar, TombolSegarkan } from '@/components/daftar/segar';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { GulirDasbor } from '@/components/dasbor/GulirDasbor';
import type { BarisLaporan } from '@/shared/laporan/baris-daftar';
import { isRefusedRow } from '@/shared/offline/merge-pending';
import { ruteModul } from '@/shared/schemas/modul';

import type { Rekap } from './rekap';
import { KosongLaporan, RekapLaporan } from './RekapLaporan';
import type { Daftar } from './use-daftar-laporan';

interface Props<T> {
  judul: string;
  daftar: Daftar<T>;
  aksenFab?: string;
  /** A component of the module's own, so that its filter lives only while its tab is shown. */
  dasbor: ReactNode;
  /** A constant. */
  rekap: Rekap<T>;
}

/** The list screen of a report module. A failed read is said in the header, and both tabs show the rows that there are. */
export function DaftarLaporan<T extends BarisLaporan>({ judul, daftar, aksenFab, dasbor, rekap }: Props<T>) {
  const { modul, rows, memuat, terjawab, segar } = daftar;
  const rute = ruteModul(modul);
  // Figures of 0 would say that there are no reports.
  const takDiketahui = !terjawab && !memuat && rows.every(isRefusedRow) && (
    <GulirDasbor segar={segar}>
      <KosongLaporan {...rekap.kosong} terjawab={false} />
    </GulirDasbor>
  );
  return (
    <LayarDaftar
      header={{ judul, aksi: <TombolSegarkan segar={segar} /> }}
      periode={daftar.periode}
      pita={pitaDaftar(daftar)}
      tab={[
        { ...TAB_DASHBOARD, isi: takDiketahui || dasbor },
        { ...TAB_REKAP, isi: <RekapLaporan daftar={daftar} rekap={rekap} /> },
      ]}
      fab={() => <CreateFAB moduleKey={rute} href={`/${rute}/create`} accent={aksenFab} />}
    />
  );
}
