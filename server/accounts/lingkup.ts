import { type Account } from './accounts';

interface Unit {
  up3?: string | null;
  ulp?: string | null;
  subUlp?: string | null;
}

/** A unit's name as its key: "ULP Tompeha" and "Tompeha" are both TOMPEHA. */
export function kunciUnit(nama: string): string {
  return nama
    .trim()
    .replace(/^(up3|ulp|sub ulp|sub) /i, '')
    .trim()
    .toUpperCase();
}

/** Whether a record belongs to a user's units. A unit that either of them leaves open rules nothing out. */
export function dalamLingkup({ role, up3, ulp, subUlp }: Account, tempat: Unit): boolean {
  if (role === 'ADMIN') return true;
  if (role === 'MANAGER_UP3' || role === 'TL_UP3' || ulp === 'ALL') return cocok(up3, tempat.up3);
  if (role === 'YANTEK' && subUlp && tempat.subUlp) return cocok(subUlp, tempat.subUlp);
  return cocok(ulp, tempat.ulp);
}

function cocok(milikUser: string | null, milikData: string | null | undefined): boolean {
  return !milikUser || !milikData || kunciUnit(milikUser) === kunciUnit(milikData);
}
