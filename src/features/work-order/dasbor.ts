import type { Kolom, TabSebaran } from '@/components/dasbor/Sebaran';
import { dimensiSubUlp, dimensiWaktu, type DimensiSaring } from '@/shared/dashboard/saring';

import { hitungTerlambat } from './aturan';
import { jenisWo } from './jenis';
import type { WorkOrder } from './rekaman';
import { JENIS_PER_KELOMPOK, labelPeran, tanggalDibuatWo, type KartuSaringWo, type KelompokWo } from './statistik';
import { STATUS_BISA_DIKERJAKAN } from './status';
import { WARNA_TITIK_STATUS_WO } from './warna';

// What the dashboards of the two work-order modules count and filter by.

/** A headline figure chooses it. The panel has no card for it. */
export const KARTU_BERJALAN: KartuSaringWo = {
  key: 'kpi:berjalan',
  label: 'Berjalan',
  warna: WARNA_TITIK_STATUS_WO.DELEGASI,
  cocok: ({ status }) => STATUS_BISA_DIKERJAKAN.includes(status),
};
export const KARTU_ANGKA = [KARTU_BERJALAN];

export const kunciUlp = ({ ulp }: WorkOrder): string => ulp?.trim().toUpperCase() || 'Tanpa ULP';
export const kunciSubUlp = ({ subUlp }: WorkOrder): string | null => subUlp;

const labelJenis = ({ modul }: WorkOrder) => jenisWo(modul)?.label ?? modul;
const penerima = ({ peranPenerima }: WorkOrder) => (peranPenerima ? labelPeran(peranPenerima) : null);

const dimensi = (baris: (wo: WorkOrder) => string | null): DimensiSaring<WorkOrder>[] => [
  { key: 'jenis', label: 'Jenis', nilai: labelJenis },
  { key: 'ulp', label: 'ULP', nilai: kunciUlp },
  dimensiSubUlp(kunciUlp, kunciSubUlp),
  { key: 'penerima', label: 'Penerima', nilai: penerima },
  dimensiWaktu(tanggalDibuatWo, baris),
];

/** How a dashboard divides the units. They are constants, because a new function goes through all work orders again. */
export interface PembagianWo {
  banyakUlp: boolean;
  /** Names the rows of the time chart. */
  baris: (wo: WorkOrder) => string | null;
  dimensi: readonly DimensiSaring<WorkOrder>[];
}

const SATU_ULP: PembagianWo = { banyakUlp: false, baris: kunciSubUlp, dimensi: dimensi(kunciSubUlp) };
const BANYAK_ULP: PembagianWo = { banyakUlp: true, baris: kunciUlp, dimensi: dimensi(kunciUlp) };

export function pembagianWo(rows: readonly WorkOrder[]): PembagianWo {
  const pertama = rows[0] && kunciUlp(rows[0]);
  return rows.some((wo) => kunciUlp(wo) !== pertama) ? BANYAK_ULP : SATU_ULP;
}

const berstatus =
  (...daftar: string[]) =>
  ({ status }: WorkOrder) =>
    Number(daftar.includes(status));

export const satuWo = () => 1;

/** `hariIni` is the day in WITA, on which it depends what is late. */
export const kolomWo = (hariIni: string): Kolom<WorkOrder>[] => [
  { judul: 'Jml', nilai: satuWo },
  { judul: 'Jalan', nilai: berstatus('DELEGASI', 'ON_PROGRESS') },
  { judul: 'Tgu', nilai: berstatus('PENDING') },
  { judul: 'Kbl', nilai: berstatus('REJECT', 'REVISION') },
  { judul: 'Sls', nilai: berstatus('CLOSED') },
  { judul: 'Tlt', nilai: (wo) => Number(hitungTerlambat(wo, hariIni)) },
];

/** Adds the kinds of the group that have no work order, as rows of zeros. */
export function denganJenisKosong(tab: TabSebaran<WorkOrder>, kelompok: KelompokWo): TabSebaran<WorkOrder> {
  return (d, nilai) => {
    const isi = tab(d, nilai);
    if (!isi) return null;
    const ada = isi.baris.map(({ label }) => label);
    const kosong = JENIS_PER_KELOMPOK[kelompok].flatMap((modul) => {
      const label = jenisWo(modul)!.label;
      return ada.includes(label) ? [] : { label, jumlah: 0, nilai: nilai.map(() => 0) };
    });
    return { ...isi, baris: [...isi.baris, ...kosong] };
  };
}
