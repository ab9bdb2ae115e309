import type { PlainObject } from '@/shared/util/json';
import { angkaAtauNull, daftarDari, objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';
import { toInstant } from '@/shared/util/wita';

export const BATAS_HALAMAN = 30;

export interface HalamanNotifikasi {
  rows: NotifikasiItem[];
  /** Over all pages; null when the server didn't say. */
  belumDibaca: number | null;
  /** How many of the server's rows couldn't be read. */
  dilewati?: number;
}

const KUNCI_TINDAKAN = ['persetujuan', 'eviden_gangguan', 'wo_baru'] as const;

/** What decides whether a notice of an app update concerns this phone. */
export interface KonteksPerangkat {
  platform: string;
  versiTerpasang: string | null;
}

/** One notice of the inbox that the server keeps for each user. */
export type NotifikasiItem = NonNullable<ReturnType<typeof normalisasiNotif>>;

/** Null for a row without an id or a readable time. */
export function normalisasiNotif(baris: PlainObject) {
  const id = typeof baris.id === 'number' ? String(baris.id) : teksTerisi(baris.id);
  const createdAt = teksTerisi(baris.createdAt);
  if (id === null || createdAt === null || Number.isNaN(toInstant(createdAt).getTime())) return null;
  return {
    id,
    kategori: teksTerisi(baris.kategori) ?? 'siaran',
    modul: teksTerisi(baris.modul),
    event: teksTerisi(baris.event),
    judul: teksTerisi(baris.judul) ?? 'Notifikasi',
    isi: teksAtauNull(baris.isi) ?? '',
    /** Unchecked: it has to pass `sanitizeDeepLink` before it is opened. */
    deepLink: teksTerisi(baris.deepLink),
    /** A notice of an app update has `platform` and `versi` here. */
    data: objekAtauKosong(baris.data),
    dibaca: baris.dibaca === true || teksTerisi(baris.dibacaAt) !== null,
    /** How its matter ended, once nothing is left to do. */
    selesai: teksTerisi(baris.selesai),
    /** As the server wrote it, since it is also the cursor of the next page. */
    createdAt,
  };
}

export function normalisasiJumlah(nilai: unknown): number | null {
  const jumlah = angkaAtauNull(nilai);
  return jumlah !== null && jumlah >= 0 ? Math.floor(jumlah) : null;
}

export function normalisasiHalaman(jawaban: unknown): HalamanNotifikasi {
  const halaman = objekAtauKosong(jawaban);
  const rows = daftarDari(halaman.rows, normalisasiNotif);
  const dikirim = Array.isArray(halaman.rows) ? halaman.rows.length : 0;
  return { rows, belumDibaca: normalisasiJumlah(halaman.belumDibaca), dilewati: dikirim - rows.length };
}

function normalisasiRincian(baris: PlainObject) {
  const [label, deepLink, jumlah] = [
    teksTerisi(baris.label),
    teksTerisi(baris.deepLink),
    normalisasiJumlah(baris.jumlah),
  ];
  return label && deepLink && jumlah ? { label, jumlah, deepLink } : null;
}

/** Work of one kind that waits for the user. */
export type TindakanNotifikasi = ReturnType<typeof normalisasiTindakan>[number];
export function normalisasiTindakan(jawaban: unknown) {
  return daftarDari(objekAtauKosong(jawaban).rows, (baris) => {
    const key = KUNCI_TINDAKAN.find((satu) => satu === baris.key);
    const [judul, jumlah] = [teksTerisi(baris.judul), normalisasiJumlah(baris.jumlah)];
    if (!key || !judul || !jumlah) return null;
    const rincian = daftarDari(baris.rincian, normalisasiRincian);
    return {
      key,
      judul,
      keterangan: teksTerisi(baris.keterangan),
      jumlah,
      deepLink: teksTerisi(baris.deepLink),
      rincian,
    };
  });
}

/** Undefined at the last page. Unreadable rows count too, or one of them would hide all older notices. */
export function kursorBerikutnya({ rows, dilewati = 0 }: HalamanNotifikasi, limit = BATAS_HALAMAN): string | undefined {
  return rows.length + dilewati < limit ? undefined : rows.at(-1)?.createdAt;
}

function angkaVersi(versi: string): number[] {
  const inti = versi
    .trim()
    .replace(/^v/i, '')
    .replace(/[-+].*/s, '');
  return inti.split('.').map((bagian) => parseInt(bagian, 10) || 0);
}

/** 1 when the first version is the newer one, -1 when it is the older one, else 0. */
export function bandingkanVersi(a: string, b: string): number {
  const [kiri, kanan] = [angkaVersi(a), angkaVersi(b)];
  for (let ke = 0; ke < Math.max(kiri.length, kanan.length); ke++) {
    const selisih = (kiri[ke] ?? 0) - (kanan[ke] ?? 0);
    if (selisih !== 0) return Math.sign(selisih);
  }
  return 0;
}

/** False for the notice of an update that is for another platform, or that this phone has already. */
export function notifTerlihat({ kategori, data }: NotifikasiItem, perangkat: KonteksPerangkat): boolean {
  if (kategori !== 'update_aplikasi') return true;
  const [platform, versi] = [teksTerisi(data.platform), teksTerisi(data.versi)];
  if (platform && platform.toLowerCase() !== perangkat.platform.toLowerCase()) return false;
  return !versi || !perangkat.versiTerpasang || bandingkanVersi(perangkat.versiTerpasang, versi) < 0;
}

/** The server's count of unread notices, less the loaded ones that this phone doesn't show. */
export function jumlahLencana(belumDibaca: number, dimuat: readonly NotifikasiItem[], perangkat: KonteksPerangkat) {
  return Math.max(0, belumDibaca - dimuat.filter((n) => !n.dibaca && !notifTerlihat(n, perangkat)).length);
}

const sudahDibaca = (n: NotifikasiItem) => (n.dibaca ? n : { ...n, dibaca: true });

export function tandaiDibacaDiHalaman(semua: readonly HalamanNotifikasi[], id: string): HalamanNotifikasi[] {
  return semua.map((halaman) => ({ ...halaman, rows: halaman.rows.map((n) => (n.id === id ? sudahDibaca(n) : n)) }));
}

export function tandaiSemuaDibacaDiHalaman(semua: readonly HalamanNotifikasi[]): HalamanNotifikasi[] {
  return semua.map((halaman) => ({
    ...halaman,
    rows: halaman.rows.map(sudahDibaca),
    belumDibaca: halaman.belumDibaca === null ? null : 0,
  }));
}
