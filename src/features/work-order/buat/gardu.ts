import type { PlainObject } from '@/shared/util/json';
import { sebagaiTeks } from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';
import type { UlpScope } from '@/shared/wilayah/scope';

import { MAKS_GARDU_PER_BUAT } from './tetapan';

type Teks = string | null;

/** A substation that was chosen for a work order. */
export interface GarduWo {
  id: string;
  kodeGardu: string;
  ulp: Teks;
  ulpKey: Teks;
  subUlp: Teks;
  penyulang: Teks;
  alamat: Teks;
}

/** From a row of the register's replica. */
export function barisKeGarduWo(baris: Readonly<PlainObject>): GarduWo {
  return {
    id: sebagaiTeks(baris.id),
    kodeGardu: sebagaiTeks(baris.kode_gardu),
    ulp: teksTerisi(baris.ulp),
    ulpKey: teksTerisi(baris.ulp_key),
    subUlp: teksTerisi(baris.sub_ulp),
    penyulang: teksTerisi(baris.penyulang),
    alamat: teksTerisi(baris.alamat),
  };
}

/** SQL that keeps the substations of the user's units. Null when all may be chosen. */
export function syaratWilayahGardu(scope: UlpScope): { sql: string; args: string[] } | null {
  const { isAdmin, isUp3Level, isAllScope, userUlpKey, userUp3Key } = scope;
  if (isAdmin) return null;
  if (!isUp3Level && !isAllScope && userUlpKey) return { sql: 'ulp_key = ?', args: [userUlpKey] };
  return userUp3Key ? { sql: 'up3_key = ?', args: [userUp3Key] } : null;
}

/** Takes a substation out of the choice, or adds it while there is room. */
export function alihGardu(terpilih: readonly GarduWo[], gardu: GarduWo): GarduWo[] {
  const tanpa = terpilih.filter(({ id }) => id !== gardu.id);
  return tanpa.length < terpilih.length ? tanpa : tambahSemuaGardu(terpilih, [gardu]);
}

export function tambahSemuaGardu(terpilih: readonly GarduWo[], hasil: readonly GarduWo[]): GarduWo[] {
  const ada = new Set(terpilih.map(({ id }) => id));
  return [...terpilih, ...hasil.filter(({ id }) => !ada.has(id))].slice(0, MAKS_GARDU_PER_BUAT);
}

/** The one ULP of them all, or null. Those without a ULP don't count. */
export function ulpTunggal(ulp: readonly Teks[]): Teks {
  const nama = new Set(ulp.flatMap((satu) => satu?.trim() || []));
  return nama.size === 1 ? [...nama][0]! : null;
}
