import type { Role } from '@/shared/auth/roles';
import { tambahHari, selisihHari } from '@/shared/util/hari-teks';

import type { RencanaKerja } from './rekaman';

const PERAN_TULIS_RENCANA: readonly Role[] = ['ADMIN', 'MANAGER_UP3', 'TL_UP3', 'MANAGER_ULP', 'TL_ULP'];
const PERAN_BACA_RENCANA: readonly Role[] = [
  ...PERAN_TULIS_RENCANA,
  'KOORDINATOR',
  'HAR_ROW',
  'HAR_KONSTRUKSI',
  'INSPEKSI',
  'YANTEK',
];

export const bolehBacaRencana = (role: string | undefined): boolean => PERAN_BACA_RENCANA.some((satu) => satu === role);
export const bolehTulisRencana = (role: string | undefined): boolean =>
  PERAN_TULIS_RENCANA.some((satu) => satu === role);

export const LABEL_PADAM = { TANPA_PADAM: 'Tanpa padam', PADAM: 'Padam' } as const;
export type StatusPadam = keyof typeof LABEL_PADAM;
export const STATUS_PADAM: readonly StatusPadam[] = ['TANPA_PADAM', 'PADAM'];

/** The label of an outage status; one that this version doesn't know shows as it is. */
export const labelPadam = (status: string): string =>
  STATUS_PADAM.some((satu) => satu === status) ? LABEL_PADAM[status as StatusPadam] : status;

const SELALU_BESAR = new Set(
  'ROW PMT REC LBS FCO ABSW DS GH GI GD GT KP ULP UP3 UID JMK JTM JTR SUTM SKTM SUTR TM TR'.split(' '),
);
const HURUF = 'A-Za-zÀ-ÖØ-öø-ÿ';
const KATA = new RegExp(`[${HURUF}0-9][${HURUF}0-9'’]*`, 'g');
const DERET_HURUF = new RegExp(`[${HURUF}][${HURUF}'’]*`, 'g');

/** "ULP KOTA" as "Ulp Kota". */
export const properCase = (teks: string): string =>
  teks.replace(DERET_HURUF, (deret) => deret.charAt(0).toUpperCase() + deret.slice(1).toLowerCase());

/** "ULP KOTA" as "ULP Kota": the network's abbreviations, and words with a digit in them, keep their capitals. */
export function rapikanNama(teks: string): string {
  return teks.replace(KATA, (kata) => {
    const besar = kata.toUpperCase();
    return SELALU_BESAR.has(besar) || (/\d/.test(kata) && /[A-Za-z]/.test(kata)) ? besar : properCase(kata);
  });
}

/** "ROW" is the one kind of work that names a line instead of a task. */
export const adalahRow = (pekerjaan: string): boolean => pekerjaan.trim().toUpperCase() === 'ROW';

/** What a plan's card says: what is to be done, and below it where and by whom. */
export function barisKartu({ pekerjaan, segmen, penyulang, zona, task, ulp, ulpKey, tim }: RencanaKerja) {
  const atas = pekerjaan === 'ROW' ? segmen || penyulang || zona : task;
  const bawah: string[] = [];
  for (const teks of [ulp ?? ulpKey ?? '', pekerjaan, tim].map((satu) => satu.trim())) {
    if (teks && !bawah.some((ada) => ada.toUpperCase() === teks.toUpperCase())) bawah.push(teks);
  }
  return { atas: rapikanNama(atas || '(tanpa task)'), bawah: rapikanNama(bawah.join(' · ')) };
}

export const lamaHari = ({ tanggalMulai, tanggalSelesai }: RencanaKerja): number =>
  selisihHari(tanggalSelesai, tanggalMulai) + 1;

/** A plan's days once its first one is moved. One day stays one, and whoever moves it past the last one moves all of them. */
export function denganMulai(
  { tanggalMulai, tanggalSelesai }: Pick<RencanaKerja, 'tanggalMulai' | 'tanggalSelesai'>,
  mulai: string,
) {
  if (tanggalSelesai !== tanggalMulai && tanggalSelesai >= mulai) return { tanggalMulai: mulai, tanggalSelesai };
  const hariBerikutnya = Math.max(0, selisihHari(tanggalSelesai, tanggalMulai));
  return { tanggalMulai: mulai, tanggalSelesai: tambahHari(mulai, hariBerikutnya) };
}

/** The plans of each of these days, in the server's order. A day without plans is not in the answer. */
export function rencanaPerHari(
  rencana: readonly RencanaKerja[],
  hari: readonly string[],
): ReadonlyMap<string, readonly RencanaKerja[]> {
  const perHari = new Map<string, RencanaKerja[]>();
  const [pertama = '', terakhir = ''] = [hari[0], hari.at(-1)];
  for (const satu of rencana) {
    const selesai = satu.tanggalSelesai < terakhir ? satu.tanggalSelesai : terakhir;
    let kini = satu.tanggalMulai > pertama ? satu.tanggalMulai : pertama;
    for (; kini <= selesai; kini = tambahHari(kini, 1)) {
      const sehari = perHari.get(kini);
      if (sehari) sehari.push(satu);
      else perHari.set(kini, [satu]);
    }
  }
  return perHari;
}
