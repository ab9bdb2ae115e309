import * as v from 'valibot';

const hari = v.optional(v.pipe(v.string(), v.isoDate()));

/** The part of a query that chooses days. */
export const dariSampai = { dari: hari, sampai: hari };

/** Both days are included. Without one of them it is open on that side. */
export interface Periode {
  dari?: string;
  sampai?: string;
}

export const dalamPeriode = (tanggal: string, { dari = '', sampai = '9999' }: Periode): boolean =>
  dari <= tanggal && tanggal <= sampai;
