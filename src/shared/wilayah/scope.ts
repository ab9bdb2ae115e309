import { UP3_LEVEL_ROLES } from '@/shared/auth/roles';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';

type Nama = string | null | undefined;

export const stripUlpPrefix = (nama: Nama) => kunciWilayah(nama, 'ULP');
export const stripUp3Prefix = (nama: Nama) => kunciWilayah(nama, 'UP3');
export const stripSubUlpPrefix = (nama: Nama) => kunciWilayah(nama, 'SUB ULP');

const PERAN_TINGKAT_SUB_ULP: readonly Nama[] = ['YANTEK'];

interface Tingkat {
  /** The keys of the user's units; empty where there is none. */
  userUlpKey: string;
  userUp3Key: string;
  userSubUlpKey: string;
  isAdmin: boolean;
  /** The user's ULP is "ALL". */
  isAllScope: boolean;
  /** Also true for an ADMIN. */
  isUp3Level: boolean;
  isSubUlpLevel: boolean;
}

/** Which records a user sees. */
export interface UlpScope extends Tingkat {
  /** Pass null for the sub-ULP of records that have none. An empty unit on either side never restricts. */
  matchesRecord: (ulp: Nama, up3: Nama, subUlp: Nama) => boolean;
  scopeLabel: string;
  scopeDescription: string;
}

interface Unit {
  up3?: Nama;
  ulp?: Nama;
  subUlp?: Nama;
}

interface Akun extends Unit {
  role?: Nama;
}

/**
 * The account as it counts for a record that its user goes on with. The work belongs to the unit in which it was begun, wherever its
 * author works by now. Those who work for a whole UP3 keep their own units.
 */
export function akunDi(akun: Akun, { up3, ulp, subUlp }: Unit): Akun {
  const { isUp3Level, userUlpKey } = buatUlpScope(akun);
  return isUp3Level || ['', 'ALL'].includes(userUlpKey) || !ulp ? akun : { role: akun.role, up3, ulp, subUlp };
}

export function buatUlpScope(user: Akun): UlpScope {
  const isAllScope = user.ulp === 'ALL';
  const userSubUlpKey = stripSubUlpPrefix(user.subUlp);
  const tingkat: Tingkat = {
    userUlpKey: isAllScope ? '' : stripUlpPrefix(user.ulp),
    userUp3Key: stripUp3Prefix(user.up3),
    userSubUlpKey,
    isAdmin: user.role === 'ADMIN',
    isAllScope,
    isUp3Level: UP3_LEVEL_ROLES.includes(user.role ?? ''),
    isSubUlpLevel: PERAN_TINGKAT_SUB_ULP.includes(user.role) && userSubUlpKey !== '',
  };
  const [scopeLabel, scopeDescription] = keterangan(tingkat);
  return { ...tingkat, matchesRecord: ujiRekaman(tingkat), scopeLabel, scopeDescription };
}

const seunit = (milikUser: string, milikRekaman: string) => !milikUser || !milikRekaman || milikUser === milikRekaman;

function ujiRekaman(tingkat: Tingkat): UlpScope['matchesRecord'] {
  if (tingkat.isAdmin) return () => true;
  if (tingkat.isUp3Level || tingkat.isAllScope) return (_ulp, up3) => seunit(tingkat.userUp3Key, stripUp3Prefix(up3));
  return (ulp, _up3, subUlp) => {
    const sub = tingkat.isSubUlpLevel ? stripSubUlpPrefix(subUlp) : '';
    return sub ? sub === tingkat.userSubUlpKey : seunit(tingkat.userUlpKey, stripUlpPrefix(ulp));
  };
}

function keterangan(tingkat: Tingkat): [label: string, deskripsi: string] {
  const { userUp3Key: up3, userUlpKey: ulp, userSubUlpKey: sub } = tingkat;
  if (tingkat.isAdmin) {
    return ['ADMIN · Semua Unit', 'Anda ADMIN — melihat data lintas UP3 dan ULP. Filter unit tidak diberlakukan.'];
  }
  if (tingkat.isAllScope) {
    return up3
      ? [
          `UP3 ${up3} · Semua ULP`,
          `Scope Anda ALL — melihat semua ULP di bawah UP3 ${up3}. Data UP3 lain tidak ditampilkan.`,
        ]
      : ['Semua Unit', 'Scope Anda ALL tanpa UP3 — tidak ada batasan unit (fallback).'];
  }
  if (tingkat.isUp3Level && up3) {
    return [`UP3 ${up3} · Semua ULP`, `Anda di level UP3 ${up3} — melihat semua ULP di bawah UP3 ini.`];
  }
  if (tingkat.isSubUlpLevel) {
    return [`Sub ULP ${sub}`, `Data dibatasi ke Sub ULP ${sub}. Data Sub ULP lain tidak ditampilkan.`];
  }
  if (!tingkat.isUp3Level && ulp) {
    return [`ULP ${ulp}`, `Data dibatasi ke ULP ${ulp} (unit Anda). Data unit lain tidak ditampilkan.`];
  }
  return ['Tanpa Batasan Unit', 'Unit user belum di-set — semua data ditampilkan tanpa filter.'];
}
