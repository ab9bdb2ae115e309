import { MUNGKIN_RIBUAN } from '@/shared/util/angka';
import { daftarTeks } from '@/shared/util/nilai';
import { gabungTeks } from '@/shared/util/teks';
import { toInstant } from '@/shared/util/wita';

/** The protection relays that can trip, in the order in which they are listed everywhere. */
export const INDIKASI_GANGGUAN: readonly string[] = [
  'OCR IS',
  'OCR IM',
  'EFR IS',
  'EFR IM',
  'OCR EFR',
  'OVERLOAD',
  'TANPA INDIKASI',
];
/** No relay has tripped. It excludes all others. */
export const TANPA_INDIKASI = 'TANPA INDIKASI';
export const NAMA_DROPDOWN_INDIKASI = 'gangguan_indikasi';

export const FASA_ARUS_GANGGUAN = ['R', 'S', 'T', 'N'] as const;
export type FasaArus = (typeof FASA_ARUS_GANGGUAN)[number];
export const ARUS_MAKS_GANGGUAN_A = 100_000;

export const MUNDUR_MAKS_HARI_GANGGUAN = 400;
export const TOLERANSI_MASA_DEPAN_MENIT = 15;

/** What the outbox, the photo queue and the offline copies call an outage. */
export const RESOURCE_GANGGUAN = 'gangguan_penyulang';
export const TIPE_MUTASI_GANGGUAN = {
  catat: 'gangguan.catat',
  ubah: 'gangguan.ubah',
  batal: 'gangguan.batal',
} as const;

export const GRUP_FOTO_GANGGUAN = ['eviden', 'tindak_lanjut'] as const;
export type GrupFotoGangguan = (typeof GRUP_FOTO_GANGGUAN)[number];
export const LABEL_GRUP_FOTO_GANGGUAN: Readonly<Record<GrupFotoGangguan, string>> = {
  eviden: 'Eviden Temuan Gangguan',
  tindak_lanjut: 'Eviden Tindak Lanjut',
};

/** Epoch milliseconds; NaN for a text that is no time. */
export const saatDari = (teks: string): number => toInstant(teks).valueOf();

/** A day of the form and its time, both in WITA, as an instant. */
export const isoDariWita = (tanggal: string, jam: string): string => `${tanggal}T${jam}:00+08:00`;

/** How long the power was off, in whole minutes. Null until it is known to be back. */
export function menitPadam(gangguan: { waktuKejadian: string; waktuNyala?: string | null }): number | null {
  if (!gangguan.waktuNyala) return null;
  const menit = Math.round((saatDari(gangguan.waktuNyala) - saatDari(gangguan.waktuKejadian)) / 60_000);
  return Number.isNaN(menit) ? null : Math.max(0, menit);
}

/** "45 mnt", "2 jam 15 mnt". */
export function formatDurasi(menit: number): string {
  const bulat = Math.round(menit);
  const jam = Math.floor(bulat / 60);
  const sisa = bulat % 60;
  if (jam === 0) return `${sisa} mnt`;
  return sisa === 0 ? `${jam} jam` : `${jam} jam ${sisa} mnt`;
}

type Lokasi = Readonly<Record<'penyulang' | 'zona' | 'segmen', string | null>>;

export function namaLokasi({ penyulang, zona, segmen }: Lokasi): string {
  return gabungTeks(
    ' / ',
    [penyulang, zona, segmen].filter((nama) => nama?.trim()),
  );
}

const urutanIndikasi = (nama: string) => (INDIKASI_GANGGUAN.indexOf(nama) + 1 || INDIKASI_GANGGUAN.length + 1) - 1;

/** The indications of a record or a form: each once, in the fixed order, and behind them those that aren't standard. */
export function bakukanIndikasi(nilai: unknown): string[] {
  const terisi = daftarTeks(nilai).filter((nama) => nama.trim() !== '');
  if (terisi.length < 2) return terisi;
  return [...new Set(terisi)].sort((a, b) => urutanIndikasi(a) - urutanIndikasi(b) || a.localeCompare(b));
}

/** The indications after a tap on one of them. */
export function alihIndikasi(dipilih: readonly string[], nama: string): string[] {
  if (dipilih.includes(nama)) return bakukanIndikasi(dipilih.filter((satu) => satu !== nama));
  if (nama === TANPA_INDIKASI) return [nama];
  return bakukanIndikasi([...dipilih.filter((satu) => satu !== TANPA_INDIKASI), nama]);
}

/** What the form offers. A stored indication stays visible when it is no longer offered. */
export function opsiIndikasi(ditawarkan: readonly string[], dipilih: readonly string[]): string[] {
  const dasar = ditawarkan.length > 0 ? ditawarkan : INDIKASI_GANGGUAN;
  return [...dasar, ...dipilih.filter((nama) => !dasar.includes(nama))];
}

export const wajibArus = (indikasi: readonly string[]): boolean => !indikasi.includes(TANPA_INDIKASI);

const duaDesimal = (nilai: number) => String(Math.round(nilai * 100) / 100).replace('.', ',');

/** A typed current. A blank one is no error here. */
export function bacaArus(teks: string): { nilai: number | null; galat: string | null } {
  const rapi = teks.trim().replace(',', '.');
  if (rapi === '') return { nilai: null, galat: null };
  if (!/^\d+(\.\d+)?$/.test(rapi)) return { nilai: null, galat: 'harus angka ≥ 0' };
  const nilai = Number(rapi);
  if (MUNGKIN_RIBUAN.test(rapi)) {
    return { nilai: null, galat: `harus ditulis ${rapi.replace('.', '')} atau ${duaDesimal(nilai)}` };
  }
  return nilai > ARUS_MAKS_GANGGUAN_A
    ? { nilai: null, galat: `paling besar ${ARUS_MAKS_GANGGUAN_A} A` }
    : { nilai, galat: null };
}

export type ArusGangguan = Record<`arus${FasaArus}`, number | null>;
export type IsianArus = Readonly<Record<FasaArus, string>>;

export function isianArusDari(gangguan: ArusGangguan | null): IsianArus {
  const teks = (fasa: FasaArus) => String(gangguan?.[`arus${fasa}`] ?? '');
  return { R: teks('R'), S: teks('S'), T: teks('T'), N: teks('N') };
}

/** "12,5 A", or a dash. */
export function formatArus(nilai: number | null | undefined): string {
  if (nilai === null || nilai === undefined) return '—';
  return `${duaDesimal(nilai)} A`;
}

interface TitikTerbaca {
  latitude: number | null;
  longitude: number | null;
  galat: string | null;
}

const tanpaTitik = (galat: string | null): TitikTerbaca => ({ latitude: null, longitude: null, galat });

/** The typed point. An outage may have none. */
export function bacaKoordinat(latitudeTeks: string, longitudeTeks: string): TitikTerbaca {
  const [lat, lng] = [latitudeTeks, longitudeTeks].map((teks) => teks.trim().replace(',', '.')) as [string, string];
  if (lat === '' && lng === '') return tanpaTitik(null);
  if (lat === '' || lng === '') return tanpaTitik('Latitude dan longitude harus diisi berpasangan');
  const latitude = Number(lat);
  const longitude = Number(lng);
  // NaN fails both comparisons.
  if (!(Math.abs(latitude) <= 90)) return tanpaTitik('Latitude tidak valid');
  if (!(Math.abs(longitude) <= 180)) return tanpaTitik('Longitude tidak valid');
  return { latitude, longitude, galat: null };
}
