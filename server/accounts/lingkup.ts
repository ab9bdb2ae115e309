import { type State } from '../core/state';
import { DAFTAR_ULP, type Ulp } from '../demo/wilayah';
import { type Account } from './accounts';

export interface Unit {
  up3?: string | null;
  ulp?: string | null;
  subUlp?: string | null;
}

/** A record, by who made it. */
export interface Milik {
  createdBy?: string | null;
}

/** A unit's name as its key: "ULP Tompeha" and "Tompeha" are both TOMPEHA. */
export function kunciUnit(nama: string): string {
  return nama
    .trim()
    .replace(/^(up3|ulp|sub ulp|sub) /i, '')
    .trim()
    .toUpperCase();
}

/** Whether a record belongs to a user's units. A unit that the user or the record leaves empty is not compared. */
export function dalamLingkup(user: Account, tempat: Unit): boolean {
  return alasanLuarLingkup(user, tempat) === null;
}

/** The ULPs of a user's area. */
export const ulpMilik = (user: Account): Ulp[] => DAFTAR_ULP.filter(({ up3, ulp }) => dalamLingkup(user, { up3, ulp }));

/** Why a record is outside a user's units, in the words that the app recognises; null when it is inside. */
export function alasanLuarLingkup({ role, up3, ulp, subUlp }: Account, tempat: Unit): string | null {
  if (role === 'ADMIN') return null;
  if (role === 'MANAGER_UP3' || role === 'TL_UP3' || ulp === 'ALL') {
    return cocok(up3, tempat.up3) ? null : 'out of up3 scope';
  }
  if (!cocok(ulp, tempat.ulp)) return 'out of ulp scope';
  return role === 'YANTEK' && !cocok(subUlp, tempat.subUlp) ? 'out of sub ulp scope' : null;
}

/**
 * Why a user may not name a place in a change, be it a unit, a substation or a pole; null when he may. In a new record
 * and in his own ones he may also name the units in which he was seen before: what he did there may arrive after he was
 * moved. A colleague's record is given along, and goes by today's unit.
 */
export function alasanTakBolehSebut(user: Account, tempat: Unit, rekaman?: Milik): string | null {
  const alasan = alasanLuarLingkup(user, tempat);
  if (!alasan || (rekaman && rekaman.createdBy !== user.id)) return alasan;
  return user.pernahDi?.some((unit) => dalamLingkup({ ...user, ...unit }, tempat)) ? null : alasan;
}

/** Notes in which unit a user is seen. */
export function catatKehadiran({ pernahDi }: State, { id, up3, ulp, subUlp }: Account) {
  const semua = pernahDi.get(id) ?? [];
  const sudah = semua.some((unit) => unit.up3 === up3 && unit.ulp === ulp && unit.subUlp === subUlp);
  if (!sudah) pernahDi.set(id, [...semua, { up3, ulp, subUlp }]);
}

function cocok(milikUser: string | null, milikData: string | null | undefined): boolean {
  return !milikUser || !milikData || milikUser === milikData || kunciUnit(milikUser) === kunciUnit(milikData);
}
