import { useMemo } from 'react';

import type { SqlValue } from '@/platform/database/types';
import { METER_PER_DERAJAT_LINTANG, meterPerDerajatBujur } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';
import { useLiveQuery, useSteadyQuery } from '@/shared/replica/use-live-query';
import { stripPrefix } from '@/shared/util/kunci-wilayah';
import { sebagaiTeks } from '@/shared/util/nilai';

import { kotakSekitar, RADIUS_SARAN_GARDU_METER, urutkanGarduTerdekat, type SaranGardu } from '../aturan/terdekat';
import { rowToAsetGardu, type AsetGardu, type BarisReplika } from '../rekaman';

export const BELUM_ADA_GARDU = 'Belum ada data aset gardu di perangkat — sambungkan internet supaya data tersinkron.';

const MAKS_BARIS_TERDEKAT = 200;
const MAKS_BARIS_PEMILIH = 500;

/** The substations that a form may choose from. The names are bare, without "ULP " or "UP3 ". */
export interface LingkupGardu {
  userUp3: string | null | undefined;
  userUlp: string | null | undefined;
  scopeAll: boolean;
}

type Potongan = readonly [sql: string, ...params: SqlValue[]];

/** The ULP or the UP3, never both. A register that was filled from spreadsheets has names with blanks around them. */
function syaratLingkup({ userUp3, userUlp, scopeAll }: LingkupGardu): Potongan | null {
  if (scopeAll) return null;
  if (userUlp && userUlp !== 'ALL') return ['LOWER(TRIM(ulp)) = LOWER(TRIM(?))', userUlp];
  return userUp3 && userUp3 !== 'ALL' ? ['LOWER(TRIM(up3)) = LOWER(TRIM(?))', userUp3] : null;
}

function kueri(syarat: readonly (Potongan | null)[], [ekor, ...nilaiEkor]: Potongan = [''], kolom = '*') {
  const ada = syarat.filter((satu) => satu !== null);
  const where = ada.length > 0 ? `WHERE ${ada.map(([sql]) => sql).join(' AND ')}` : '';
  return {
    sql: `SELECT ${kolom} FROM aset_gardu ${where} ${ekor}`,
    params: [...ada.flatMap(([, ...nilai]) => nilai), ...nilaiEkor],
  };
}

/** A town has more substations in the box than are read, so the database puts the nearest first. */
function kueriTerdekat(titik: Koordinat, lingkup: LingkupGardu) {
  const { latitude, longitude } = titik;
  const { latMin, latMax, lngMin, lngMax } = kotakSekitar(titik, RADIUS_SARAN_GARDU_METER);
  const bobotBujur = (meterPerDerajatBujur(latitude) / METER_PER_DERAJAT_LINTANG) ** 2;
  const kuadratJarak = '(latitude - ?) * (latitude - ?) + (longitude - ?) * (longitude - ?) * ?';
  return kueri(
    [
      ['latitude BETWEEN ? AND ? AND longitude BETWEEN ? AND ?', latMin, latMax, lngMin, lngMax],
      syaratLingkup(lingkup),
    ],
    [`ORDER BY ${kuadratJarak} LIMIT ${MAKS_BARIS_TERDEKAT}`, latitude, latitude, longitude, longitude, bobotBujur],
  );
}

interface GarduTerdekat {
  saran: readonly SaranGardu[];
  isLoading: boolean;
}

/** The substations around a point, nearest first. Without a point nothing is read. */
export function useGarduTerdekat(titik: Koordinat | null | undefined, lingkup: LingkupGardu): GarduTerdekat {
  const { latitude = NaN, longitude = NaN } = titik ?? {};
  const sah = Number.isFinite(latitude) && Number.isFinite(longitude);
  const tanya = sah ? kueriTerdekat({ latitude, longitude }, lingkup) : null;
  const { rows, isLoading } = useSteadyQuery<BarisReplika>(tanya?.sql ?? null, tanya?.params);
  const saran = useMemo(
    () => urutkanGarduTerdekat(rows.map(rowToAsetGardu), { latitude, longitude }),
    [rows, latitude, longitude],
  );
  return { saran, isLoading };
}

/** Whether the phone has any of these substations. Before its first download no search finds one. Null while that isn't known. */
export function useAdaGardu(lingkup: LingkupGardu, { enabled }: { enabled: boolean }): boolean | null {
  const { sql, params } = kueri([syaratLingkup(lingkup)], ['LIMIT 1'], 'id');
  const { rows, isLoading } = useLiveQuery(enabled ? sql : null, params);
  return !enabled || isLoading ? null : rows.length > 0;
}

/** The row that a unit has under this code, in any case of its letters. Without a code nothing is read. */
export function useBarisBerkode(kode: string | null | undefined, lingkup: LingkupGardu) {
  const sekode: Potongan = ['LOWER(TRIM(kode_gardu)) = LOWER(TRIM(?))', kode ?? ''];
  const { sql, params } = kueri([sekode, syaratLingkup(lingkup)], ['LIMIT 1']);
  const { rows, isLoading } = useLiveQuery<BarisReplika>(kode ? sql : null, params);
  return { baris: rows[0], isLoading };
}

function useGarduBerletak(aktif: boolean, syarat: Potongan | null): readonly AsetGardu[] {
  const { sql, params } = kueri([['latitude IS NOT NULL AND longitude IS NOT NULL'], syarat]);
  const { rows } = useLiveQuery<BarisReplika>(aktif ? sql : null, params);
  return useMemo(() => rows.map(rowToAsetGardu), [rows]);
}

/** Every substation in scope that can be put on a map. */
export const useTitikGardu = (aktif: boolean, lingkup: LingkupGardu): readonly AsetGardu[] =>
  useGarduBerletak(aktif, syaratLingkup(lingkup));

/** Every substation of one ULP that can be put on a map. The name may begin with "ULP ". Without a name nothing is read. */
export function useGarduUlpSesi(ulp: string | null | undefined): readonly AsetGardu[] {
  const nama = ulp?.trim() ?? '';
  return useGarduBerletak(nama !== '', ['LOWER(TRIM(ulp)) IN (LOWER(?), LOWER(?))', nama, stripPrefix(nama, 'ULP')]);
}

function syaratCari(dicari: string): Potongan {
  const pola = `%${dicari}%`;
  // The SSOT number is a real one: cast straight to text it ends in ".0", and a long one gets an exponent.
  const ssot = 'CAST(CAST(ssot_number AS INTEGER) AS TEXT)';
  return [`(kode_gardu LIKE ? OR alamat LIKE ? OR penyulang LIKE ? OR ${ssot} LIKE ?)`, pola, pola, pola, pola];
}

/** The picker's rows, by code. "%" and "_" in the search are wildcards. */
export function useCariGardu(dicari: string, lingkup: LingkupGardu) {
  const { sql, params } = kueri(
    [syaratLingkup(lingkup), dicari ? syaratCari(dicari) : null],
    [`ORDER BY kode_gardu ASC LIMIT ${MAKS_BARIS_PEMILIH}`],
  );
  const { rows, isLoading } = useSteadyQuery<BarisReplika>(sql, params);
  return { gardu: useMemo(() => rows.map(rowToAsetGardu), [rows]), isLoading };
}

/** SQL that keeps the substations of some units, with its values. */
interface SyaratWilayah {
  sql: string;
  args: readonly string[];
}

const syaratWilayah = (wilayah: SyaratWilayah | null): Potongan | null => wilayah && [wilayah.sql, ...wilayah.args];

interface CariWilayah {
  dicari: string;
  /** Only of this ULP. */
  ulpKey: string | null;
  wilayah: SyaratWilayah | null;
  maks: number;
}

/** The substations of some units by code, searched like the picker's. A row has only what a choice among them shows. */
export function useGarduWilayah({ dicari, ulpKey, wilayah, maks }: CariWilayah) {
  const { sql, params } = kueri(
    [syaratWilayah(wilayah), ulpKey ? ['ulp_key = ?', ulpKey] : null, dicari ? syaratCari(dicari) : null],
    [`ORDER BY kode_gardu ASC LIMIT ${maks}`],
    'id, kode_gardu, ulp, ulp_key, sub_ulp, penyulang, alamat',
  );
  return useSteadyQuery<BarisReplika>(sql, params);
}

/** The ULPs that have substations within these units. */
export function useUlpGardu(wilayah: SyaratWilayah | null): readonly { key: string; nama: string }[] {
  const { sql, params } = kueri(
    [["ulp_key IS NOT NULL AND ulp_key != ''"], syaratWilayah(wilayah)],
    ['GROUP BY ulp_key ORDER BY ulp_key'],
    'ulp_key, MAX(ulp) AS ulp',
  );
  const { rows } = useLiveQuery<BarisReplika>(sql, params);
  return useMemo(
    () =>
      rows.map(({ ulp_key, ulp }) => {
        const key = sebagaiTeks(ulp_key);
        return { key, nama: sebagaiTeks(ulp).trim() || key };
      }),
    [rows],
  );
}
