import { type State } from '../../core/state';
import { type NamaKeluarga } from '../laporan/keluarga';
import { type Laporan } from '../laporan/laporan';
import { type Temuan } from './temuan';

/** The reports that answer a finding, by their kind. */
export function laporanTemuan({ laporan }: State, id: string) {
  const dari = (nama: NamaKeluarga) => [...laporan[nama].values()].filter(({ temuanId }) => temuanId === id);
  return { row: dari('eksekusi-row'), p0: dari('eksekusi-p0'), jtmr: dari('pemeliharaan-jtmr') };
}

/** The reports that answer a finding now: those that were approved before it was opened again don't. */
export function laporanBerlaku(state: State, { id, workflowHistory }: Temuan): Laporan[] {
  const dibuka = workflowHistory.filter(({ action }) => action === 'reopen').at(-1)?.at ?? '';
  return Object.values(laporanTemuan(state, id))
    .flat()
    .filter(({ status, updatedAt }) => status !== 'CLOSED' || updatedAt > dibuka);
}

/** The findings of which somebody has a report that isn't submitted. */
export function temuanBerdraf({ laporan }: State): ReadonlySet<unknown> {
  const semua = [laporan['eksekusi-row'], laporan['eksekusi-p0'], laporan['pemeliharaan-jtmr']];
  return new Set(
    semua.flatMap((keluarga) =>
      [...keluarga.values()].flatMap(({ status, temuanId }) => (status === 'DRAFT' ? [temuanId] : [])),
    ),
  );
}
