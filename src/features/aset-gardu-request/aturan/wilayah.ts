import { barisSesuai, opsiKolom, rapi, samakan } from '@/shared/master/saring';
import { stripPrefix } from '@/shared/util/kunci-wilayah';
import type { SegmenWilayah } from '@/shared/wilayah/segmen';

import type { AsetForm } from './model';

export const WILAYAH_FIELDS = ['up3', 'ulp', 'subUlp', 'penyulang', 'zona', 'segmen'] as const;
export type KolomWilayah = (typeof WILAYAH_FIELDS)[number];
export type Wilayah = Pick<AsetForm, KolomWilayah>;

/** The fields that a new choice empties. */
const WILAYAH_CHILDREN: Readonly<Record<KolomWilayah, readonly KolomWilayah[]>> = {
  up3: ['ulp', 'subUlp', 'penyulang', 'zona', 'segmen'],
  ulp: ['subUlp', 'penyulang', 'zona', 'segmen'],
  subUlp: [],
  penyulang: ['zona', 'segmen'],
  zona: ['segmen'],
  segmen: [],
};

export const gantiWilayah = (kolom: KolomWilayah, nilai: string): Partial<Wilayah> => ({
  [kolom]: nilai,
  ...Object.fromEntries(WILAYAH_CHILDREN[kolom].map((anak) => [anak, ''])),
});

/** The units that a team lead can't choose, since they are their own. */
export interface UnitTetap {
  up3: string | null;
  ulp: string | null;
}

interface Pengguna {
  role?: string | null;
  up3?: string | null;
  ulp?: string | null;
}

export function unitTetap(user: Pengguna | null | undefined): UnitTetap {
  const up3 = stripPrefix(user?.up3, 'UP3');
  const ulp = stripPrefix(user?.ulp, 'ULP');
  const role = (user?.role ?? '').toUpperCase();
  const seluruhUnit = [up3, ulp].some((unit) => unit.toUpperCase() === 'ALL');
  const tetap = !seluruhUnit && (role === 'TL_ULP' || role === 'TL_UP3');
  return { up3: (tetap && up3) || null, ulp: (tetap && role === 'TL_ULP' && ulp) || null };
}

/** The units that count: a fixed one fills an empty field, and isn't stored there, or a form would count as changed. */
export const unitBerlaku = <Isi extends Pick<Wilayah, 'up3' | 'ulp'>>(isi: Isi, tetap: UnitTetap): Isi => ({
  ...isi,
  up3: isi.up3 || (tetap.up3 ?? ''),
  ulp: isi.ulp || (tetap.ulp ?? ''),
});

type BarisUnit = Partial<Record<'up3' | 'ulp' | 'subUlp', string | null>>;
type BarisPenyulang = Partial<Record<Exclude<KolomWilayah, 'subUlp'>, string | null>>;

export interface SumberWilayah {
  unit: readonly BarisUnit[];
  penyulang: readonly BarisPenyulang[];
}

/** What each level offers below the choices above it. Without unit rows, the feeders tell the units. */
export function opsiWilayah(isi: Wilayah, { unit, penyulang }: SumberWilayah): Record<KolomWilayah, readonly string[]> {
  const { up3, ulp, zona } = isi;
  const barisUnit: readonly BarisUnit[] = unit.length > 0 ? unit : penyulang;
  return {
    up3: opsiKolom(barisUnit, 'up3'),
    ulp: opsiKolom(barisSesuai(barisUnit, { up3 }), 'ulp'),
    subUlp: opsiKolom(barisSesuai(unit, { up3, ulp }), 'subUlp'),
    penyulang: opsiKolom(barisSesuai(penyulang, { up3, ulp }), 'penyulang'),
    zona: opsiKolom(barisSesuai(penyulang, { up3, ulp, penyulang: isi.penyulang }), 'zona'),
    segmen: opsiKolom(barisSesuai(penyulang, { up3, ulp, penyulang: isi.penyulang, zona }), 'segmen'),
  };
}

/** Not every unit has sub-units. There the name can be typed, and isn't asked for. */
export const tanpaSubUlp = (isi: Wilayah, sumber: SumberWilayah): boolean =>
  opsiWilayah(isi, sumber).subUlp.length === 0;

/** A segment from the search, with all that lies above it. Fixed units stay, and the sub-ULP as long as its ULP does. */
export function terapkanSegmen(isi: Wilayah, dipilih: SegmenWilayah, tetap: UnitTetap): Wilayah {
  const subUlpTetap = tetap.ulp !== null || samakan(isi.ulp) === samakan(dipilih.ulp);
  return {
    up3: tetap.up3 === null ? rapi(dipilih.up3) : isi.up3,
    ulp: tetap.ulp === null ? rapi(dipilih.ulp) : isi.ulp,
    subUlp: subUlpTetap ? isi.subUlp : '',
    penyulang: rapi(dipilih.penyulang),
    zona: rapi(dipilih.zona),
    segmen: rapi(dipilih.segmen),
  };
}
