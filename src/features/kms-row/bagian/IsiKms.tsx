import { Fragment } from 'react';

import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { RejectReasonBanner } from '@/components/detail/RejectReasonBanner';
import { WilayahRekap } from '@/components/detail/WilayahRekap';
import {
  penolakanTerakhir,
  riwayatLaporan,
  statusLaporan,
  type Laporan,
  type WorkflowHistoryEntry,
} from '@/shared/laporan/rekaman';
import type { KmsRow } from '@/shared/schemas/kms-row';
import { persen } from '@/shared/util/angka';
import { teksAtauNull } from '@/shared/util/nilai';
import { toProperCase } from '@/shared/util/teks';

import { formatKm } from '../aturan';
import { penyulangRuas, ruasLaporan, type RuasKirim } from '../ruas';
import { NamaRuas } from './NamaRuas';

/** The history of a KMS report may name its person and its time in fields of another name. */
type EntriKms = WorkflowHistoryEntry & { user?: { name?: string | null } | null; timestamp?: string | null };

export function AlasanTolakKms({ laporan }: { laporan: Laporan }) {
  const entri: EntriKms | undefined = penolakanTerakhir(riwayatLaporan(laporan));
  if (!entri || statusLaporan(laporan) !== 'REJECT') return null;
  return (
    <RejectReasonBanner
      note={entri.note}
      byName={toProperCase(teksAtauNull(entri.user?.name) ?? entri.byName)}
      at={entri.timestamp ?? entri.at}
    />
  );
}

/** The cards of a KMS report: its figures and, where it has several, its segments. */
export function IsiKms({ laporan }: { laporan: KmsRow }) {
  const { up3, ulp, penyulang, zona, segmen, rencanaKms, realisasiKms } = laporan;
  const ruas = ruasLaporan(laporan);
  return (
    <>
      <KartuDetail>
        {ruas.length > 1 ? (
          <WilayahRekap segmen={jumlahRuas(ruas)} jalur={[up3, ulp, penyulangRuas(ruas).join(', ')]} />
        ) : (
          <WilayahRekap segmen={segmen} jalur={[up3, ulp, penyulang, zona]} />
        )}
        <GarisDetail />
        <KisiData>
          <SelData label="Tahap" nilai={laporan.tahap} />
          <SelData label="Tanggal" nilai={laporan.tanggal} />
          <SelData label="Rencana" nilai={formatKm(rencanaKms)} />
          <SelData label="Realisasi" nilai={formatKm(realisasiKms)} />
          <SelData
            label="Capaian"
            nilai={typeof realisasiKms === 'number' ? persen(realisasiKms, rencanaKms ?? 0) : null}
          />
          <SelData label="Status padam" nilai={laporan.statusPadam} />
          <SelData label="Catatan" nilai={laporan.catatan} penuh />
        </KisiData>
      </KartuDetail>
      {ruas.length > 1 && <DaftarRuasDetail ruas={ruas} />}
    </>
  );
}

const jumlahRuas = (ruas: readonly RuasKirim[]) => `${ruas.length} segmen`;

function DaftarRuasDetail({ ruas }: { ruas: readonly RuasKirim[] }) {
  return (
    <KartuDetail judul="Segmen" keterangan={jumlahRuas(ruas)}>
      {ruas.map((satu, index) => (
        <Fragment key={index}>
          {index > 0 && <GarisDetail />}
          <NamaRuas ruas={satu} baris={2} />
        </Fragment>
      ))}
    </KartuDetail>
  );
}
