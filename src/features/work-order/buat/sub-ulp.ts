import type { OpsiSubUlpWo } from '../rekaman';
import { ulpTunggal, type GarduWo } from './gardu';

/** The one role whose work orders go to a sub-ULP. */
export const PERAN_BERSUB_ULP = 'YANTEK';
/** Each work order goes to the sub-ULP of its own substation. */
export const SUB_ULP_BAWAAN = '__bawaan__';
/** Each work order goes to every sub-ULP of its ULP. */
export const SUB_ULP_SEMUA = '';

/** A choice holds only within the ULP that it was made for: another one has other sub-ULPs. */
export interface PilihanSubUlp {
  ulp: string | null;
  nilai: string;
}

export interface SubUlpTerpilih {
  /** The text of the option `SUB_ULP_BAWAAN`. Null when it isn't offered. */
  labelBawaan: string | null;
  nilai: string;
  /** A sub-ULP, null for all of them, or undefined to leave the field out. */
  kirim: string | null | undefined;
}

/** "SUB ULP Barat" and "barat" are the same one. Null for what names none. */
export function kunciSubUlp(subUlp: string | null | undefined): string | null {
  const kunci = (subUlp ?? '')
    .trim()
    .toUpperCase()
    .replace(/^SUB\s+ULP\s+/, '')
    .trim();
  return /[A-Z0-9]/.test(kunci) ? kunci : null;
}

type Opsi = OpsiSubUlpWo | null | undefined;

const ditawarkan = (data: Opsi, key: string) => !data || data.opsi.some((satu) => satu.key === key);

interface Bawaan {
  bawaan: string;
  labelBawaan: string | null;
}

/** The choice as far as it can still be had, else the default. */
export function nilaiSubUlpSah(pilihan: string, data: Opsi, { bawaan, labelBawaan }: Bawaan): string {
  if (pilihan === SUB_ULP_SEMUA) return pilihan;
  const sah = pilihan === SUB_ULP_BAWAAN ? labelBawaan !== null : ditawarkan(data, pilihan);
  return sah ? pilihan : bawaan;
}

export function subUlpUntukKirim(nilai: string): string | null | undefined {
  if (nilai === SUB_ULP_BAWAAN) return undefined;
  return nilai === SUB_ULP_SEMUA ? null : nilai;
}

function susun(ulp: string | null, pilihan: PilihanSubUlp | null, data: Opsi, bawaan: Bawaan): SubUlpTerpilih {
  const dipilih = pilihan?.ulp === ulp ? pilihan.nilai : bawaan.bawaan;
  const nilai = nilaiSubUlpSah(dipilih, data, bawaan);
  return { labelBawaan: bawaan.labelBawaan, nilai, kirim: subUlpUntukKirim(nilai) };
}

function bawaanGardu(gardu: readonly GarduWo[], data: Opsi): Bawaan {
  const kunci = [...new Set(gardu.map(({ subUlp }) => kunciSubUlp(subUlp) ?? ''))];
  const satu = kunci.length === 1 ? kunci[0]! : null;
  if (satu === null) {
    return { bawaan: SUB_ULP_BAWAAN, labelBawaan: kunci.length > 1 ? 'Ikut sub ULP tiap gardu' : null };
  }
  if (satu === '') return { bawaan: SUB_ULP_SEMUA, labelBawaan: null };
  return {
    bawaan: ditawarkan(data, satu) ? satu : SUB_ULP_BAWAAN,
    labelBawaan: `Ikut sub ULP gardu (${gardu[0]?.subUlp?.trim() || satu})`,
  };
}

interface Masukan {
  pilihan: PilihanSubUlp | null;
  data: Opsi;
}

/** Which sub-ULP gets the work orders of these substations. */
export function susunSubUlpBuat({ gardu, pilihan, data }: Masukan & { gardu: readonly GarduWo[] }): SubUlpTerpilih {
  return susun(ulpTunggal(gardu.map(({ ulpKey }) => ulpKey)), pilihan, data, bawaanGardu(gardu, data));
}

/** The same for findings of one ULP. `gardu` says whether they name a substation. */
export function susunSubUlpTemuan({
  gardu,
  ulp,
  pilihan,
  data,
}: Masukan & { gardu: boolean; ulp: string | null }): SubUlpTerpilih {
  const bawaan = gardu
    ? { bawaan: SUB_ULP_BAWAAN, labelBawaan: 'Ikut sub ULP gardu' }
    : { bawaan: SUB_ULP_SEMUA, labelBawaan: null };
  return susun(ulp, pilihan, data, bawaan);
}
