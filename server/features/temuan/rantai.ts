import { type State } from '../../core/state';
import { type NamaKeluarga } from '../laporan/keluarga';
import { type Laporan } from '../laporan/laporan';
import { berstatusSejak } from '../laporan/riwayat';
import { menjawabTemuan } from '../work-order/work-order';
import { type Temuan } from './temuan';

/** Reports that name the finding which they answer. */
export const KELUARGA_TEMUAN: readonly NamaKeluarga[] = ['eksekusi-row', 'eksekusi-p0', 'pemeliharaan-jtmr'];

/** The reports that answer a finding, by their kind. */
export function laporanTemuan({ laporan }: State, id: string) {
  const dari = (nama: NamaKeluarga) => [...laporan[nama].values()].filter(({ temuanId }) => temuanId === id);
  return { row: dari('eksekusi-row'), p0: dari('eksekusi-p0'), jtmr: dari('pemeliharaan-jtmr') };
}

/** The reports that answer a finding now: those that were approved before it was opened again don't. */
export function laporanBerlaku(state: State, temuan: Temuan): Laporan[] {
  const { id, workflowHistory } = temuan;
  const dibuka = workflowHistory.filter(({ action }) => action === 'reopen').at(-1)?.at ?? '';
  return KELUARGA_TEMUAN.filter((nama) => menjawabTemuan(state, temuan, nama)).flatMap((nama) =>
    [...state.laporan[nama].values()].filter(
      (satu) => satu.temuanId === id && (satu.status !== 'CLOSED' || berstatusSejak(satu) > dibuka),
    ),
  );
}

/** The findings of which somebody has a report that isn't submitted. */
export function temuanBerdraf(state: State): ReadonlySet<unknown> {
  return new Set(
    KELUARGA_TEMUAN.flatMap((nama) =>
      [...state.laporan[nama].values()].flatMap(({ status, temuanId }) => {
        const dijawab = status === 'DRAFT' ? state.temuan.get(temuanId as string) : undefined;
        return dijawab && menjawabTemuan(state, dijawab, nama) ? [temuanId] : [];
      }),
    ),
  );
}
