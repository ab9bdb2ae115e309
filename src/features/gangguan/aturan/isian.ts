import type { FotoBerhash } from '@/shared/laporan/foto-kirim';
import { DAY_MS, MINUTE_MS } from '@/shared/util/durasi';
import { teksBersih } from '@/shared/util/teks';
import { ISO_DATE_PATTERN } from '@/shared/util/wita';

import type { BarisGangguan, KategoriGangguan } from '../rekaman';
import {
  bacaArus,
  bacaKoordinat,
  bakukanIndikasi,
  FASA_ARUS_GANGGUAN,
  isoDariWita,
  MUNDUR_MAKS_HARI_GANGGUAN,
  TOLERANSI_MASA_DEPAN_MENIT,
  wajibArus,
  type ArusGangguan,
  type IsianArus,
  saatDari,
} from './dasar';

const MAKS_RINCIAN = 1000;
const MAKS_DESKRIPSI = 2000;
const MAKS_ALASAN = 1000;
const MIN_ALASAN = 3;

/** The content of an outage, as its changes carry it. */
export interface IsiGangguan extends ArusGangguan {
  waktuKejadian: string;
  up3: string;
  ulp: string;
  penyulang: string;
  zona: string | null;
  segmen: string | null;
  latitude: number | null;
  longitude: number | null;
  kategoriId: string;
  rincianSebab: string | null;
  deskripsi: string | null;
  indikasi: readonly string[];
}

interface IsianPelengkap {
  latitude: string;
  longitude: string;
  deskripsi: string;
}

/** What the form holds, as far as it is checked. */
export interface IsianDiperiksa extends IsianPelengkap {
  /** The day and the time in WITA. */
  tanggal: string;
  jam: string;
  up3: string;
  ulp: string;
  penyulang: string;
  kategori: KategoriGangguan | null;
  /** The category that the stored outage has. It may be kept when it is no longer offered. */
  kategoriLamaId: string | null;
  rincianSebab: string;
  indikasi: readonly string[];
  arus: IsianArus;
}

function periksaWaktu({ tanggal, jam }: IsianDiperiksa, sekarang: number): string | null {
  if (!ISO_DATE_PATTERN.test(tanggal)) return 'Tanggal kejadian wajib diisi';
  if (!/^([01]\d|2[0-3]):[0-5]\d$/.test(jam)) return 'Jam kejadian wajib diisi';
  const saat = saatDari(isoDariWita(tanggal, jam));
  if (Number.isNaN(saat)) return 'Waktu kejadian tidak valid';
  if (saat - sekarang > TOLERANSI_MASA_DEPAN_MENIT * MINUTE_MS) return 'Waktu kejadian tidak boleh di masa depan';
  return sekarang - saat > MUNDUR_MAKS_HARI_GANGGUAN * DAY_MS
    ? `Waktu kejadian paling lama ${MUNDUR_MAKS_HARI_GANGGUAN} hari ke belakang`
    : null;
}

function periksaTempat({ up3, ulp, penyulang }: IsianDiperiksa): string | null {
  if (!up3.trim()) return 'UP3 wajib diisi';
  if (!ulp.trim()) return 'ULP wajib diisi';
  return penyulang.trim() ? null : 'Penyulang wajib dipilih';
}

function periksaSebab({ kategori, kategoriLamaId, rincianSebab }: IsianDiperiksa): string | null {
  if (!kategori) return 'Pilih kategori gangguan';
  const { id, nama, aktif, wajibRincian } = kategori;
  if (!aktif && id !== kategoriLamaId) return `Kategori "${nama}" sudah tidak aktif`;
  if (wajibRincian && !rincianSebab.trim()) return `Rincian sebab wajib diisi untuk kategori "${nama}"`;
  return rincianSebab.trim().length > MAKS_RINCIAN
    ? `Rincian sebab terlalu panjang (maks ${MAKS_RINCIAN} huruf)`
    : null;
}

function periksaTeknis({ indikasi, arus }: IsianDiperiksa): string | null {
  if (bakukanIndikasi(indikasi).length === 0) return 'Pilih indikasi relay (minimal satu)';
  const kosong = FASA_ARUS_GANGGUAN.filter((fasa) => !arus[fasa].trim());
  if (wajibArus(indikasi) && kosong.length > 0) return `Isi arus gangguan fasa ${kosong.join(', ')}`;
  const salah = FASA_ARUS_GANGGUAN.find((fasa) => bacaArus(arus[fasa]).galat);
  return salah ? `Arus fasa ${salah} ${bacaArus(arus[salah]).galat}` : null;
}

const periksaTitik = ({ latitude, longitude }: IsianPelengkap) => bacaKoordinat(latitude, longitude).galat;
const periksaDeskripsi = ({ deskripsi }: IsianPelengkap) =>
  deskripsi.trim().length > MAKS_DESKRIPSI ? `Deskripsi terlalu panjang (maks ${MAKS_DESKRIPSI} huruf)` : null;

/** The message of the first rule that fails, or null. */
export function validasiForm(isian: IsianDiperiksa, sekarang = Date.now()): string | null {
  return (
    periksaWaktu(isian, sekarang) ??
    periksaTempat(isian) ??
    periksaTitik(isian) ??
    periksaSebab(isian) ??
    periksaTeknis(isian) ??
    periksaDeskripsi(isian)
  );
}

/** The same for an outage of the spreadsheet, which only gets what the spreadsheet doesn't have. */
export const validasiPelengkap = (isian: IsianPelengkap): string | null =>
  periksaTitik(isian) ?? periksaDeskripsi(isian);

/** Whether a stored outage has its indications and, where they are required, all four currents. */
export function isianTeknisLengkap(gangguan: ArusGangguan & { indikasi: readonly string[] }): boolean {
  const indikasi = bakukanIndikasi(gangguan.indikasi);
  if (indikasi.length === 0) return false;
  return !wajibArus(indikasi) || FASA_ARUS_GANGGUAN.every((fasa) => gangguan[`arus${fasa}`] !== null);
}

/** The categories that the form offers, by code. */
export const pilihanKategori = (semua: readonly KategoriGangguan[], kiniId: string | null): KategoriGangguan[] =>
  semua.filter(({ id, aktif }) => aktif || id === kiniId).sort((a, b) => a.kode - b.kode);

export function periksaAlasanBatal(alasan: string): string | null {
  const panjang = alasan.trim().length;
  if (panjang < MIN_ALASAN) return `Alasan pembatalan wajib diisi (minimal ${MIN_ALASAN} huruf).`;
  return panjang > MAKS_ALASAN ? `Alasan pembatalan terlalu panjang (maks ${MAKS_ALASAN} huruf).` : null;
}

/** Of a form or of a record, in the one way in which both are compared and sent. */
export function bakukanIsi(isi: IsiGangguan): IsiGangguan {
  return {
    waktuKejadian: isi.waktuKejadian,
    up3: isi.up3.trim(),
    ulp: isi.ulp.trim(),
    penyulang: isi.penyulang.trim(),
    zona: teksBersih(isi.zona)?.toUpperCase() ?? null,
    segmen: teksBersih(isi.segmen),
    latitude: isi.latitude,
    longitude: isi.longitude,
    kategoriId: isi.kategoriId,
    rincianSebab: teksBersih(isi.rincianSebab),
    deskripsi: teksBersih(isi.deskripsi),
    indikasi: bakukanIndikasi(isi.indikasi),
    arusR: isi.arusR,
    arusS: isi.arusS,
    arusT: isi.arusT,
    arusN: isi.arusN,
  };
}

export const isiDariBaris = (baris: BarisGangguan): IsiGangguan => bakukanIsi(baris);

function sama(medan: keyof IsiGangguan, lama: IsiGangguan, baru: IsiGangguan): boolean {
  if (medan === 'waktuKejadian') return saatDari(lama[medan]) === saatDari(baru[medan]);
  if (medan === 'indikasi') return lama[medan].join('|') === baru[medan].join('|');
  return lama[medan] === baru[medan];
}

/**
 * The fields that are sent together when one of them has changed. Somebody else may have corrected the others since: a latitude
 * beside his longitude would be a third point, a zone beside his feeder a place that doesn't exist, and a cause beside his details
 * of it another story.
 */
export const SEHIMPUN: readonly (readonly (keyof IsiGangguan)[])[] = [
  ['latitude', 'longitude'],
  ['up3', 'ulp', 'penyulang', 'zona', 'segmen'],
  ['kategoriId', 'rincianSebab'],
];

/** All that the server takes for an outage of the spreadsheet. */
const PELENGKAP: readonly (keyof IsiGangguan)[] = ['segmen', 'latitude', 'longitude', 'deskripsi'];

/** The fields that differ from the stored content, with their new values and those that belong to them. */
export function bedaPerubahan(
  lama: IsiGangguan,
  baru: IsiGangguan,
  { pelengkap = false }: { pelengkap?: boolean } = {},
): Partial<IsiGangguan> {
  const [dulu, kini] = [bakukanIsi(lama), bakukanIsi(baru)];
  const beda = (Object.keys(kini) as (keyof IsiGangguan)[]).filter((nama) => !sama(nama, dulu, kini));
  const medan = beda.flatMap((nama) => SEHIMPUN.find((himpunan) => himpunan.includes(nama)) ?? nama);
  const dikirim = pelengkap ? medan.filter((nama) => PELENGKAP.includes(nama)) : medan;
  return Object.fromEntries(dikirim.map((nama) => [nama, kini[nama]]));
}

/** A change never empties the indications, and clears a current only while currents are optional. */
function tanpaTeknisKosong(perubahan: Partial<IsiGangguan>, indikasi: readonly string[]): Partial<IsiGangguan> {
  const hasil = { ...perubahan };
  if (hasil.indikasi?.length === 0) delete hasil.indikasi;
  if (wajibArus(indikasi)) {
    for (const fasa of FASA_ARUS_GANGGUAN) if (hasil[`arus${fasa}`] === null) delete hasil[`arus${fasa}`];
  }
  return hasil;
}

type FotoRefGangguan = Pick<FotoBerhash, 'group' | 'index' | 'hash'>;

const denganFoto = (foto: readonly FotoRefGangguan[]) =>
  foto.length > 0 && { fotoRefs: foto.map(({ group, index, hash }) => ({ group, index, hash })) };

export const payloadCatat = (id: string, isi: IsiGangguan, foto: readonly FotoRefGangguan[]) => ({
  gangguan: { id, ...bakukanIsi(isi), sumber: 'HP' },
  ...denganFoto(foto),
});

/** The stored photos that an outage keeps. A missing list leaves all of them, an empty one none. */
export interface FotoDipertahankan {
  evidenUrls?: readonly string[];
  tindakLanjutUrls?: readonly string[];
}

interface Perubahan extends FotoDipertahankan {
  id: string;
  lama: IsiGangguan;
  baru: IsiGangguan;
  foto: readonly FotoRefGangguan[];
  ubahAt: string;
  /** The outage comes from the spreadsheet. */
  pelengkap?: boolean;
}

export function payloadUbah({ id, lama, baru, evidenUrls, tindakLanjutUrls, foto, ubahAt, pelengkap }: Perubahan) {
  return {
    gangguanId: id,
    perubahan: tanpaTeknisKosong(bedaPerubahan(lama, baru, { pelengkap }), baru.indikasi),
    ...(evidenUrls && { evidenUrls }),
    ...(tindakLanjutUrls && { tindakLanjutUrls }),
    ...denganFoto(foto),
    ubahAt,
  };
}

/** Whether a change has anything to send. */
export function ubahBerisi({ perubahan, ...sisa }: ReturnType<typeof payloadUbah>): boolean {
  return Object.keys(perubahan).length > 0 || 'evidenUrls' in sisa || 'tindakLanjutUrls' in sisa || 'fotoRefs' in sisa;
}

/** Throws when the reason isn't one. */
export function payloadBatal(gangguanId: string, alasan: string, batalAt: string) {
  const galat = periksaAlasanBatal(alasan);
  if (galat) throw new Error(galat);
  return { gangguanId, alasan: alasan.trim(), batalAt };
}
