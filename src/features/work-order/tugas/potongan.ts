import { kunciItemTugas, type ItemTugas } from './item';
import type { SumberTugas } from './status';

const SUMBER: readonly SumberTugas[] = ['WO', 'TEMUAN'];

/** How many tasks of one source are asked for at once. */
export const BATAS_PER_SUMBER = 200;

/** What was read of one source, beside what the server has. */
export interface CatatanSumber {
  total: number;
  jumlah: number;
}

/** A source whose answer lacked its count has no record. */
export type PerSumber = Readonly<Partial<Record<SumberTugas, CatatanSumber>>>;

export const POTONGAN_KOSONG: PerSumber = { WO: { total: 0, jumlah: 0 }, TEMUAN: { total: 0, jumlah: 0 } };

export interface HasilKotakTugas {
  total: number;
  /** The work orders, then the findings. */
  rows: ItemTugas[];
  /** "work-order-lama" is the list of an older server, which has no task box. */
  sumber: 'kotak-tugas' | 'work-order-lama';
  perSumber: PerSumber;
}

export const sumberLengkap = (catatan: CatatanSumber | undefined): boolean =>
  catatan !== undefined && catatan.total <= catatan.jumlah;

/** How many tasks the server has beyond those that were read. */
export function jumlahTerpotong(perSumber: PerSumber | null | undefined): number {
  return SUMBER.reduce((jumlah, sumber) => {
    const catatan = perSumber?.[sumber];
    return jumlah + (catatan ? Math.max(0, catatan.total - catatan.jumlah) : 0);
  }, 0);
}

export interface RencanaBuangCache {
  kotak: {
    /** Only keys that begin so may go. Null means all keys. */
    awalan: string | null;
    kunciAktif: string[];
  }[];
  /** The work orders whose copies stay. Null means that none may go. */
  idWoAktif: string[] | null;
}

/**
 * Which offline copies have left the task box. Only an answer of the task box itself, with all rows of a source, proves
 * that work is gone: an older server's list and a cut answer don't.
 */
export function rencanaBuangCache({ rows, sumber: asal, perSumber }: HasilKotakTugas): RencanaBuangCache {
  const lengkap = asal === 'kotak-tugas' ? SUMBER.filter((sumber) => sumberLengkap(perSumber[sumber])) : [];
  const milik = (sumber: SumberTugas) => rows.filter((item) => item.sumber === sumber);
  return {
    kotak:
      lengkap.length === SUMBER.length
        ? [{ awalan: null, kunciAktif: rows.map(kunciItemTugas) }]
        : lengkap.map((sumber) => ({ awalan: `${sumber}:`, kunciAktif: milik(sumber).map(kunciItemTugas) })),
    idWoAktif: lengkap.includes('WO') ? milik('WO').map(({ id }) => id) : null,
  };
}
