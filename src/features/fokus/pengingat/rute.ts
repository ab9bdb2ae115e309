import type { ItemTugas } from '@/features/work-order/tugas/item';
import { MODUL_DRAF_EKSEKUTOR } from '@/features/work-order/tugas/kunci';
import type { NoticeData } from '@/platform/notifications/types';

const MODUL = ['work-order', 'temuan', 'inspeksi-rutin', ...MODUL_DRAF_EKSEKUTOR].join('|');
const RUTE = new RegExp(`^/(${MODUL})(/[\\w.:%-]{1,80})?(\\?[\\w=&%.:-]{0,400})?$`);

export const isDariPengingat = ({ fokus }: NoticeData): boolean => fokus === 1;

/** Where a tapped reminder leads. Null when it only brings the app to the front, or names an unknown place. */
export function ruteDariPengingat({ rute }: NoticeData): string | null {
  return typeof rute === 'string' && RUTE.test(rute) ? rute : null;
}

/** Begins the id of every reminder. Other notices are left alone. */
export const AWALAN_PENGINGAT = 'fokus:';
/** Begins the id of a reminder of a due day. The key of its task follows. */
export const AWALAN_TENGGAT = `${AWALAN_PENGINGAT}tenggat:`;

/** The task that a reminder of a due day is about. */
export interface TugasPengingat extends Pick<ItemTugas, 'sumber' | 'id'> {
  /** `kunciItemTugas` of the task. */
  kunci: string;
}

/** Null for the key of a draft that continues no task. */
export function tugasDariKunci(kunci: string): TugasPengingat | null {
  const [, sumber, id] = /^(WO|TEMUAN):(.+)$/.exec(kunci) ?? [];
  return id ? { kunci, sumber: sumber as ItemTugas['sumber'], id } : null;
}

/** Reads the task from the id of its reminder. Null for any other notice. */
export function tugasDariPengingat(idPengingat: string): TugasPengingat | null {
  return idPengingat.startsWith(AWALAN_TENGGAT) ? tugasDariKunci(idPengingat.slice(AWALAN_TENGGAT.length)) : null;
}
