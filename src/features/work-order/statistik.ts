/*
 * Turns work-order rows into what the dashboard and module screens show: filter cards, totals,
 * breakdowns and sections by day. `statistikWo` walks the rows once, feeding a separate counter
 * for kind, unit and receiver, and sorts the results at the end. The cards carry their own
 * predicates and tolerate raw statuses, whereas the statistics compare statuses as they stand and
 * so expect normalised rows. Today's date is passed in, so lateness doesn't depend on a clock read
 * here.
 */
import { bagiPer } from '@/shared/util/bagi';
import { ingatPerObjek } from '@/shared/util/ingat';
import { gabungTeks } from '@/shared/util/teks';
import { naik } from '@/shared/util/urutan';
import { hariWita } from '@/shared/util/wita';

import { hitungTerlambat } from './aturan';
import { jenisWo, type ModulWo } from './jenis';
import type { WorkOrder } from './rekaman';
import { LABEL_STATUS_WO, normalisasiStatusWo, STATUS_BISA_DIKERJAKAN } from './status';
import { WARNA_TERLAMBAT, WARNA_TITIK_STATUS_WO } from './warna';

/** The two work-order modules, by what the work is done on. */
export type KelompokWo = 'JARINGAN' | 'GARDU';

/**
 * The order here is also the order in which `statistikWo` lists the kinds.
 */
export const JENIS_PER_KELOMPOK: Readonly<Record<KelompokWo, readonly ModulWo[]>> = {
  JARINGAN: ['eksekusi_row', 'eksekusi_p0', 'pemeliharaan_jtmr'],
  GARDU: ['pemeliharaan_gardu', 'penyeimbangan_gardu', 'pengukuran_gardu'],
};

export const JUDUL_MODUL_WO: Readonly<Record<KelompokWo, string>> = {
  JARINGAN: 'Work Order JTM/R',
  GARDU: 'Work Order Gardu',
};

/**
 * The source of the status cards, the zeroed counts and the `StatusUrut` type. ON_PROGRESS is
 * absent because it is counted as DELEGASI.
 */
export const URUTAN_STATUS_WO = [
  'DELEGASI',
  'PENDING',
  'REJECT',
  'REVISION',
  'CLOSED',
  'DITOLAK',
  'CANCELLED',
] as const;
type StatusUrut = (typeof URUTAN_STATUS_WO)[number];

/** "HAR_KONSTRUKSI" as "Har Konstruksi", "TL_ULP" as "Tl Ulp". */
export function labelPeran(role: string): string {
  // Dropping empty parts keeps doubled or trailing underscores from leaving extra spaces.
  const kata = role.split('_').filter(Boolean);
  return kata.map((satu) => satu.charAt(0) + satu.slice(1).toLowerCase()).join(' ');
}

/** A card by which the dashboard filters. */
export interface KartuSaringWo {
  key: string;
  label: string;
  keterangan?: string;
  warna: string;
  cocok: (wo: WorkOrder) => boolean;
}

/**
 * Builds a predicate that ignores case and reads ON_PROGRESS as DELEGASI. The listed statuses must
 * be upper case, and listing ON_PROGRESS itself would match nothing.
 */
const berstatus =
  (...daftar: string[]) =>
  ({ status }: WorkOrder) =>
    daftar.includes(status.toUpperCase() === 'ON_PROGRESS' ? 'DELEGASI' : status.toUpperCase());

export const KELOMPOK_STATUS_WO: readonly KartuSaringWo[] = URUTAN_STATUS_WO.map((status) => ({
  key: `status:${status}`,
  label: LABEL_STATUS_WO[status],
  warna: WARNA_TITIK_STATUS_WO[status],
  cocok: berstatus(status),
}));

/** What calls for somebody's attention. */
export function kartuAksiWo(hariIni: string): (KartuSaringWo & { keterangan: string })[] {
  // Each card tests a row on its own, so the cards needn't exclude one another and their counts
  // needn't add up to the number of rows.
  return [
    {
      key: 'aksi:terlambat',
      label: 'Terlambat',
      keterangan: 'Lewat tenggat',
      warna: WARNA_TERLAMBAT,
      // The status is normalised on a copy, so a raw "dikerjakan" is judged as DELEGASI and the
      // caller's row stays unchanged.
      cocok: (wo) => hitungTerlambat({ ...wo, status: normalisasiStatusWo(wo.status) }, hariIni),
    },
    {
      key: 'aksi:ditolak',
      label: 'Ditolak petugas',
      keterangan: 'Perlu ditugaskan ulang',
      warna: WARNA_TITIK_STATUS_WO.DITOLAK,
      cocok: berstatus('DITOLAK'),
    },
    {
      key: 'aksi:periksa',
      label: 'Menunggu diperiksa',
      keterangan: 'Laporan sudah diajukan',
      warna: WARNA_TITIK_STATUS_WO.PENDING,
      cocok: berstatus('PENDING', 'REVISION'),
    },
  ];
}

type PerStatus = Record<StatusUrut, number>;

export interface HitunganWo {
  key: string;
  label: string;
  jumlah: number;
  /**
   * The closed part of `jumlah`, not an addition to it.
   */
  selesai: number;
}

export interface RincianUlpWo {
  ulp: string;
  total: number;
  perStatus: PerStatus;
  terlambat: number;
}

export interface StatistikWo {
  total: number;
  berjalan: number;
  selesai: number;
  terlambat: number;
  /**
   * Holds known statuses only, so its sum can be below `total`: nine rows with one unknown status
   * give eight.
   */
  perStatus: PerStatus;
  perJenis: HitunganWo[];
  perUlp: HitunganWo[];
  perUlpRinci: RincianUlpWo[];
  perPenerima: HitunganWo[];
  /** The five that are overdue the longest. */
  terlambatTeratas: WorkOrder[];
}

const MAKS_TERLAMBAT = 5;

/**
 * Returns a new object on each call; a shared one would mix the counts of different units.
 */
const kosong = () => Object.fromEntries(URUTAN_STATUS_WO.map((status) => [status, 0])) as PerStatus;

function tambahStatus(perStatus: PerStatus, status: string): void {
  // An unknown status is skipped. Without the check, adding 1 to a missing entry would store NaN.
  if (Object.hasOwn(perStatus, status)) perStatus[status as StatusUrut] += 1;
}

/** Counts by a key. The first row of a key gives its label. */
function penghitung() {
  const isi = new Map<string, HitunganWo>();
  // Returns the stored object itself, so changes to it count. Called alone, it registers a key
  // with zero.
  const ambil = (key: string, label: string) => {
    const ada = isi.get(key) ?? { key, label, jumlah: 0, selesai: 0 };
    isi.set(key, ada);
    return ada;
  };
  return {
    ambil,
    tambah(key: string, label: string, { status }: WorkOrder) {
      const hitungan = ambil(key, label);
      hitungan.jumlah += 1;
      hitungan.selesai += Number(status === 'CLOSED');
    },
    menurutKedatangan: () => [...isi.values()],
    // Sorts a copy, largest count first and equal counts by label, so the map keeps its order of
    // arrival.
    terbanyak: () => [...isi.values()].sort((a, b) => b.jumlah - a.jumlah || a.label.localeCompare(b.label)),
  };
}

/**
 * `kelompok` doesn't filter the rows; it only decides which kinds are listed even at zero. Rows of
 * another group are still counted, and their kinds follow after the listed ones.
 */
export function statistikWo(rows: readonly WorkOrder[], kelompok: KelompokWo, hariIni: string): StatistikWo {
  const perStatus = kosong();
  const [perJenis, perUlp, perPenerima] = [penghitung(), penghitung(), penghitung()];
  const perUlpRinci = new Map<string, RincianUlpWo>();
  const terlambat: WorkOrder[] = [];
  const labelJenis = (modul: string) => jenisWo(modul)?.label ?? modul;
  // Must run before the loop, since the map's insertion order becomes the order of `perJenis`.
  for (const modul of JENIS_PER_KELOMPOK[kelompok]) perJenis.ambil(modul, labelJenis(modul));

  for (const wo of rows) {
    const telat = hitungTerlambat(wo, hariIni);
    if (telat) terlambat.push(wo);
    tambahStatus(perStatus, wo.status);
    perJenis.tambah(wo.modul, labelJenis(wo.modul), wo);
    // Rows without a receiver are left out, so these counts may add up to less than the total.
    if (wo.peranPenerima) perPenerima.tambah(wo.peranPenerima, labelPeran(wo.peranPenerima), wo);

    // `||` rather than `??`, so that a unit of only spaces also lands under "Tanpa ULP".
    const ulp = wo.ulp?.trim() || 'Tanpa ULP';
    // "Kota" and " KOTA " share the key "KOTA"; the label keeps the spelling of the first row met.
    const key = ulp.toUpperCase();
    perUlp.tambah(key, ulp, wo);
    const rinci = perUlpRinci.get(key) ?? { ulp, total: 0, perStatus: kosong(), terlambat: 0 };
    perUlpRinci.set(key, rinci);
    rinci.total += 1;
    rinci.terlambat += Number(telat);
    tambahStatus(rinci.perStatus, wo.status);
  }

  // ISO dates sort correctly as text. A late row without a due date compares as empty and comes
  // first; equal dates fall back to the code. The cut to five relies on this order.
  terlambat.sort((a, b) => (a.tenggat ?? '').localeCompare(b.tenggat ?? '') || a.kode.localeCompare(b.kode));
  return {
    total: rows.length,
    berjalan: rows.filter(({ status }) => STATUS_BISA_DIKERJAKAN.includes(status)).length,
    selesai: perStatus.CLOSED,
    terlambat: terlambat.length,
    perStatus,
    perJenis: perJenis.menurutKedatangan(),
    perUlp: perUlp.terbanyak(),
    perUlpRinci: [...perUlpRinci.values()].sort((a, b) => b.total - a.total || a.ulp.localeCompare(b.ulp)),
    perPenerima: perPenerima.terbanyak(),
    terlambatTeratas: terlambat.slice(0, MAKS_TERLAMBAT),
  };
}

/** What the work is on, as the module screens write it. */
export function objekWo({ kodeGardu, namaGardu, segmen, penyulang }: WorkOrder): string {
  // The substation wins over the segment, and the segment over the feeder; a dash stands when all
  // are empty.
  return gabungTeks(' — ', [kodeGardu, namaGardu]) || segmen || penyulang || '—';
}

/** The texts in which the module screens' search looks. */
export function teksCariWo(wo: WorkOrder): (string | null)[] {
  const { kode, kodeGardu, namaGardu, segmen, penyulang, ulp, catatan, modul } = wo;
  // Includes the label of the kind, so a search can find the name shown on screen and not just the
  // stored module key.
  return [kode, kodeGardu, namaGardu, segmen, penyulang, ulp, catatan, jenisWo(modul)?.label ?? null];
}

/** The day in WITA on which a work order was made; empty without a valid time. */
export const tanggalDibuatWo = ingatPerObjek(({ createdAt }: WorkOrder) => hariWita(createdAt));

export interface SeksiWo {
  /** The day in WITA; empty for work orders without a valid time. */
  title: string;
  data: WorkOrder[];
}

/** By the day on which they were made, the newest first. */
export function kelompokWoPerTanggal(rows: readonly WorkOrder[]): SeksiWo[] {
  // Swapped arguments make the order descending, which puts the section with the empty title last.
  return [...bagiPer(rows, tanggalDibuatWo)]
    .sort(([a], [b]) => naik(b, a))
    .map(([title, data]) => ({ title, data: data.sort((a, b) => naik(b.createdAt, a.createdAt)) }));
}
