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
  /** What it finds now. */
  baru: readonly IsiTemuan[];
  /** Whether a finding that was cancelled stays so. By default it opens again. */
  tetapBatal?: (isi: IsiTemuan) => boolean;
}

/** Makes, changes and cancels findings after a correction. One that somebody has taken up stays as it is. */
export function perbaruiTemuan(state: State, { lama, baru, tetapBatal }: Perbaruan, pencatat: Pencatat) {
  const sisa = new Map(lama.map((temuan) => [temuan.id, temuan]));
  for (const isi of baru) {
    const ada = sisa.get(isi.id);
    sisa.delete(isi.id);
    if (!ada) catatTemuan(state, isi, pencatat);
    else if (!ditangani(ada)) {
      const { inspeksi: _, pengukuran, ...lain } = isi;
      Object.assign(ada, lain, pengukuran && hasilUkur(pengukuran));
      const to = tetapBatal?.(isi) ? ada.status : 'OPEN';
      tambahLangkah(ada, { action: 'edit', via: 'mobile-offline', to }, pencatat);
    }
  }
  for (const temuan of sisa.values()) batalkan(temuan, pencatat);
}
