import { RUTE_KERJA } from '@/shared/schemas/modul';
import { isPlainObject } from '@/shared/util/json';

import { PERIOD_OPTIONS, type PeriodKey, type PilihanPeriode } from './periode';

/** The lists that begin with this month or this year, by address, and the period that also has what has waited there for long. */
const YANG_MENUNGGU: ReadonlyMap<string, PeriodKey> = new Map([
  ['/gangguan', 'SEMUA'],
  ['/inspeksi-rutin', '3_BULAN'],
  ['/inspeksi-tier-2', '3_BULAN'],
  ...RUTE_KERJA.map((rute) => [`/${rute}`, '3_BULAN'] as const),
]);

/** What a count covers. */
export type PeriodeHitungan = Pick<PilihanPeriode, 'key'> & Partial<PilihanPeriode>;

const RENTANG = /^(\d{4}-\d\d-\d\d)?\.\.(\d{4}-\d\d-\d\d)?$/;

/**
 * The address of a list that is opened for what is counted elsewhere. One that would begin with this month or year takes the period
 * of that count along; without one, it begins early enough for what still waits. Any other address stays as it is.
 */
export function denganPeriode<Alamat extends string>(alamat: Alamat, dihitung?: PeriodeHitungan): Alamat {
  const menunggu = YANG_MENUNGGU.get(alamat);
  if (!menunggu) return alamat;
  const { key, kustom }: PeriodeHitungan = dihitung ?? { key: menunggu };
  return `${alamat}?periode=${key === 'CUSTOM' ? `${kustom?.from}..${kustom?.to}` : key}` as Alamat;
}

/** The period that the parameters of a screen's address ask for, if any. */
export function periodeDariAlamat(params: unknown): Partial<PilihanPeriode> | null {
  const diminta = isPlainObject(params) && typeof params.periode === 'string' ? params.periode : '';
  const key = PERIOD_OPTIONS.find((opsi) => opsi.key === diminta)?.key;
  if (key) return { key };
  const rentang = RENTANG.exec(diminta);
  return rentang && { key: 'CUSTOM', kustom: { from: rentang[1] ?? '', to: rentang[2] ?? '' } };
}
