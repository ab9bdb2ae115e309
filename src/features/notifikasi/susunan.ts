import { bagiPer } from '@/shared/util/bagi';
import { hariWita } from '@/shared/util/wita';

import type { NotifikasiItem } from './rekaman';
import { judulHari } from './teks';

export const PILIHAN_SARINGAN = [
  { key: 'semua', label: 'Semua' },
  { key: 'belum', label: 'Belum dibaca' },
  { key: 'work_order', label: 'Work Order' },
  { key: 'laporan', label: 'Laporan' },
  { key: 'temuan', label: 'Temuan' },
  { key: 'info', label: 'Info' },
] as const;

export type Saringan = (typeof PILIHAN_SARINGAN)[number]['key'];

/** So many like notices in a row are folded into one. */
export const MIN_GRUP = 3;

const PUNYA_SARINGAN = ['work_order', 'laporan', 'temuan'];

export function cocokSaringan({ kategori, dibaca }: NotifikasiItem, saringan: Saringan): boolean {
  if (saringan === 'semua') return true;
  if (saringan === 'belum') return !dibaca;
  return saringan === (PUNYA_SARINGAN.includes(kategori) ? kategori : 'info');
}

export function hitungBelumPerSaringan(semua: readonly NotifikasiItem[]): Record<Saringan, number> {
  const belum = semua.filter((n) => !n.dibaca);
  const hitungan = PILIHAN_SARINGAN.map(({ key }) => [key, belum.filter((n) => cocokSaringan(n, key)).length]);
  return Object.fromEntries(hitungan) as Record<Saringan, number>;
}

/** The days in the order in which they first occur. A notice that two pages hold is listed once. */
export function kelompokkanPerHari(semua: readonly NotifikasiItem[], hariIni: string) {
  const sekali = [...bagiPer(semua, ({ id }) => id).values()].map(([pertama]) => pertama);
  return [...bagiPer(sekali, ({ createdAt }) => hariWita(createdAt))].map(([key, data]) => ({
    key,
    judul: judulHari(key, hariIni),
    data,
  }));
}

/** The newest first. */
export type Deret = [NotifikasiItem, ...NotifikasiItem[]];

export type ItemTampil =
  | { tipe: 'satu'; key: string; n: NotifikasiItem; dalamGrup: boolean }
  | { tipe: 'grup'; key: string; items: Deret; terbuka: boolean };

/** Each notice of an app update stands alone. */
function sejenis(a: NotifikasiItem, b: NotifikasiItem): boolean {
  return a.kategori !== 'update_aplikasi' && a.kategori === b.kategori && a.modul === b.modul && a.event === b.event;
}

/** Folds runs of like notices into groups. A group that is open is followed by its members. */
export function susunItemTampil(semua: readonly NotifikasiItem[], grupTerbuka: ReadonlySet<string>): ItemTampil[] {
  const semuaDeret: Deret[] = [];
  for (const n of semua) {
    const deret = semuaDeret.at(-1);
    if (deret && sejenis(deret[0], n)) deret.push(n);
    else semuaDeret.push([n]);
  }
  return semuaDeret.flatMap((items): ItemTampil[] => {
    const dalamGrup = items.length >= MIN_GRUP;
    const anggota = items.map((n) => ({ tipe: 'satu' as const, key: n.id, n, dalamGrup }));
    if (!dalamGrup) return anggota;
    const key = `g:${items[0].id}`;
    const terbuka = grupTerbuka.has(key);
    return [{ tipe: 'grup', key, items, terbuka }, ...(terbuka ? anggota : [])];
  });
}

/** The list that all links of a group lie under, such as "/temuan". Null when they have none in common. */
export function tujuanGrup(items: readonly NotifikasiItem[]): string | null {
  const [pertama, ...lain] = items.map(({ deepLink }) =>
    /^\/?([a-z\d-]+)(?:[/?]|$)/i.exec(deepLink?.trim() ?? '')?.[1]?.toLowerCase(),
  );
  return pertama && lain.every((satu) => satu === pertama) ? `/${pertama}` : null;
}

export type ItemDaftar =
  | { type: 'header'; key: string; judul: string }
  | { type: 'row'; key: string; item: ItemTampil; pertama: boolean; terakhir: boolean };

/** The inbox as one flat list, in which the headings of the days are items too. */
export function susunDaftar(
  semua: readonly NotifikasiItem[],
  { saringan, grupTerbuka, hariIni }: { saringan: Saringan; grupTerbuka: ReadonlySet<string>; hariIni: string },
): ItemDaftar[] {
  const lolos = semua.filter((n) => cocokSaringan(n, saringan));
  return kelompokkanPerHari(lolos, hariIni).flatMap(({ key, judul, data }): ItemDaftar[] => [
    { type: 'header', key: `h:${key}`, judul },
    ...susunItemTampil(data, grupTerbuka).map((item, ke, sehari) => ({
      type: 'row' as const,
      key: item.key,
      item,
      pertama: ke === 0,
      terakhir: ke === sehari.length - 1,
    })),
  ]);
}

export type KeadaanKosong = 'tanpa-sesi' | 'memuat' | 'gagal' | 'tersaring' | 'kosong' | 'tanpa-koneksi';

interface Muatan {
  aktif: boolean;
  isLoading: boolean;
  isError: boolean;
  adaBaris: boolean;
  adaLagi: boolean;
  /** The last try to load a further page failed. */
  gagalMuatLagi: boolean;
  tersambung: boolean;
}

/** Why the list shows nothing. It says that a filter keeps nothing only when every page has been looked at. */
export function keadaanKosong(muatan: Muatan): KeadaanKosong {
  const { aktif, isLoading, isError, adaBaris, adaLagi, gagalMuatLagi, tersambung } = muatan;
  if (!aktif) return 'tanpa-sesi';
  if (isLoading) return 'memuat';
  if (isError || gagalMuatLagi) return 'gagal';
  if (adaLagi) return tersambung ? 'memuat' : 'tanpa-koneksi';
  if (adaBaris) return 'tersaring';
  return tersambung ? 'kosong' : 'tanpa-koneksi';
}
