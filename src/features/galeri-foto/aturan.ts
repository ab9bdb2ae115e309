import { formatDateShort } from '@/shared/dashboard/periode';
import { fmtYmd, tambahHari } from '@/shared/util/hari';

import type { GaleriFotoItem, GaleriFotoPage } from './data';

export const KOLOM = 3;

/** The photos of all pages. One that has moved to the next page while new ones came in stays where it was first. */
export function gabungHalaman(halaman: readonly Pick<GaleriFotoPage, 'foto'>[]): GaleriFotoItem[] {
  const unik = new Map<string, GaleriFotoItem>();
  for (const satu of halaman.flatMap(({ foto }) => foto)) if (!unik.has(satu.id)) unik.set(satu.id, satu);
  return [...unik.values()];
}

export function judulTanggal(tanggal: string | null, sekarang: Date): string {
  if (!tanggal) return 'Tanpa tanggal';
  const pendek = formatDateShort(tanggal);
  if (tanggal === fmtYmd(sekarang)) return `Hari Ini · ${pendek}`;
  return tanggal === fmtYmd(tambahHari(sekarang, -1)) ? `Kemarin · ${pendek}` : pendek;
}

export interface SeksiGaleri {
  tanggal: string;
  judul: string;
  /** How many photos of this date the server has. */
  jumlah: number;
  /** The ids of the photos that are loaded. */
  ids: string[];
  /** The same photos, in rows. */
  data: GaleriFotoItem[][];
}

/** Keeps the server's order, so a date that comes back after another gets a second section. */
export function bangunSeksi(
  foto: readonly GaleriFotoItem[],
  jumlahPerTanggal: GaleriFotoPage['jumlahPerTanggal'],
  sekarang: Date,
): SeksiGaleri[] {
  const semua: SeksiGaleri[] = [];
  for (const satu of foto) {
    const { tanggal } = satu;
    let seksi = semua.at(-1);
    if (seksi?.tanggal !== tanggal) {
      seksi = {
        tanggal,
        judul: judulTanggal(tanggal, sekarang),
        jumlah: jumlahPerTanggal[tanggal] ?? 0,
        ids: [],
        data: [],
      };
      semua.push(seksi);
    }
    seksi.ids.push(satu.id);
    const baris = seksi.data.at(-1);
    if (baris && baris.length < KOLOM) baris.push(satu);
    else seksi.data.push([satu]);
  }
  return semua;
}

export type ButirKisi = { key: string } & (
  | { type: 'header'; seksi: SeksiGaleri }
  | { type: 'row'; baris: GaleriFotoItem[] }
);

/** The sections as one list of headers and rows. */
export function susunKisi(semua: readonly SeksiGaleri[]): ButirKisi[] {
  const butir: ButirKisi[] = [];
  for (const seksi of semua) {
    butir.push({ type: 'header', key: `h:${seksi.tanggal}:${butir.length}`, seksi });
    for (const baris of seksi.data) butir.push({ type: 'row', key: baris[0]?.id ?? 'baris', baris });
  }
  return butir;
}

export function keteranganSeksi({ ids, jumlah }: SeksiGaleri): string {
  return ids.length < jumlah ? `${ids.length} dari ${jumlah} foto` : `${jumlah} foto`;
}

export function labelPilihSeksi({ ids, jumlah }: SeksiGaleri, terpilih: ReadonlySet<string>): string {
  if (ids.every((id) => terpilih.has(id))) return 'Lepas semua';
  return ids.length < jumlah ? 'Pilih yang tampil' : 'Pilih semua';
}

/** Takes the photos out of the selection when all are in it, and otherwise puts them all in. */
export function balikPilihan(terpilih: ReadonlySet<string>, ids: readonly string[]): ReadonlySet<string> {
  const semuaTerpilih = ids.every((id) => terpilih.has(id));
  return new Set(semuaTerpilih ? [...terpilih].filter((id) => !ids.includes(id)) : [...terpilih, ...ids]);
}

/** What stands above and under a photo on the full screen. */
export function teksFoto({ modulLabel, grup, kodeLaporan, tanggal, lokasi, penyulang }: GaleriFotoItem) {
  const meta = [kodeLaporan, tanggal && formatDateShort(tanggal), lokasi || penyulang];
  return { label: `${modulLabel} · ${grup}`, meta: meta.filter(Boolean).join(' · ') };
}
