import { type State } from '../../core/state';
import { type NamaKeluarga } from '../laporan/keluarga';

/** The reports that answer a finding, by their kind. */
export function laporanTemuan({ laporan }: State, id: string) {
  const dari = (nama: NamaKeluarga) => [...laporan[nama].values()].filter(({ temuanId }) => temuanId === id);
  return { row: dari('eksekusi-row'), p0: dari('eksekusi-p0'), jtmr: dari('pemeliharaan-jtmr') };
}
