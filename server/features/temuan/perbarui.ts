import { isDeepStrictEqual } from 'node:util';

import { type State } from '../../core/state';
import { tambahLangkah } from '../laporan/riwayat';
import { catatTemuan, hasilUkur, type IsiTemuan, type Pencatat } from './buat';
import { type Temuan } from './temuan';

/** An assigner or an executor has taken the finding up. */
export const ditangani = ({ status }: Temuan) => status !== 'OPEN' && status !== 'CANCELLED';

/** Cancels a finding, unless somebody has taken it up. */
export function batalkan(temuan: Temuan, pencatat: Pencatat) {
  if (temuan.status !== 'OPEN') return;
  tambahLangkah(temuan, { action: 'cancel', via: 'mobile-offline', to: 'CANCELLED' }, pencatat);
}

interface Perbaruan {
  /** The findings that a patrol's result or an inspection has. */
  lama: readonly Temuan[];
  /** What it found before. */
  semula?: readonly IsiTemuan[];
  /** What it finds now. */
  baru: readonly IsiTemuan[];
}

/** What a correction has changed. All else may have been edited in the finding since, and stays. */
const yangBerubah = (isi: object, semula: object = {}) =>
  Object.entries(isi).filter(([medan, nilai]) => !isDeepStrictEqual(nilai, semula[medan as keyof typeof semula]));

/** Whether a correction adds a fault. Another count or priority of the same one is none. */
const bertambah = ({ items }: IsiTemuan, semula?: IsiTemuan) =>
  !semula ||
  items.some(({ kategori, jenis }) => !semula.items.some((lama) => lama.kategori === kategori && lama.jenis === jenis));

/**
 * Makes, changes and cancels findings after a correction. One that somebody has taken up takes the correction too, so that its crew
 * knows what to mend, and keeps its status.
 */
export function perbaruiTemuan(state: State, { lama, semula = [], baru }: Perbaruan, pencatat: Pencatat) {
  const sisa = new Map(lama.map((temuan) => [temuan.id, temuan]));
  for (const isi of baru) {
    const ada = sisa.get(isi.id);
    sisa.delete(isi.id);
    if (!ada) {
      catatTemuan(state, isi, pencatat);
      continue;
    }
    const { inspeksi: _, ...kini } = isi;
    const sebelumnya = semula.find(({ id }) => id === isi.id);
    const berubah = yangBerubah(kini, sebelumnya);
    // Measurements are shared with the record even when they are the same: the photos of the instruments come into its list.
    Object.assign(ada, Object.fromEntries(berubah), kini.pengukuran && hasilUkur(kini.pengukuran));
    // A cancelled finding opens again only for a fault that the correction adds.
    const to = ditangani(ada) || !bertambah(isi, sebelumnya) ? ada.status : 'OPEN';
    if (berubah.length > 0 || to !== ada.status) {
      tambahLangkah(ada, { action: 'edit', via: 'mobile-offline', to }, pencatat);
    }
  }
  for (const temuan of sisa.values()) batalkan(temuan, pencatat);
}
