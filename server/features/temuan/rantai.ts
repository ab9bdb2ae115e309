import { type State } from '../../core/state';
import { type NamaKeluarga } from '../laporan/keluarga';

/** The reports that answer a finding, by their kind. */
export function laporanTemuan({ laporan }: State, id: string) {
  const dari = (nama: NamaKeluarga) => [...laporan[nama].values()].filter(({ temuanId }) => temuanId === id);
  return { row: dari('eksekusi-row'), p0: dari('eksekusi-p0'), jtmr: dari('pemeliharaan-jtmr') };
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
