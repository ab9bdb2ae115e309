import { PERAN_PELAKSANA } from '@/features/temuan/status';
import { OBSERVER_ROLES, type Role } from '@/shared/auth/roles';
import { naik } from '@/shared/util/urutan';

import { isPenerimaWo, isWoTemuan, jenisWo, ROLE_PEMBUAT_PENUGASAN, type ModulWo } from '../jenis';
import { kunciItemTugas, type ItemTugas } from './item';
import { STATUS_TAMPIL_DITUGASKAN_KE_SAYA } from './status';

type Peran = string | null | undefined;

export const isPelaksanaTemuan = (role: Peran): boolean => PERAN_PELAKSANA.some((satu) => satu === role);

/** Whether work is addressed to this role. */
export const bolehLihatKotakTugasSaya = (role: Peran): boolean => isPenerimaWo(role) || isPelaksanaTemuan(role);

/** Whether the list of all tasks has anything for this role: its own work, or that of the people it leads. */
export const bolehBukaKotakTugas = (role: Peran): boolean =>
  bolehLihatKotakTugasSaya(role) || OBSERVER_ROLES.some((satu) => satu === role);

/** The open work that is addressed to the role, or to any role. */
export function saringTugasSaya<Item extends ItemTugas>(items: readonly Item[], role: Peran): Item[] {
  if (!bolehLihatKotakTugasSaya(role)) return [];
  return items.filter(
    ({ statusTampil, peran }) => STATUS_TAMPIL_DITUGASKAN_KE_SAYA.includes(statusTampil) && (!peran || peran === role),
  );
}

/** A task is late from the day after its due date, unless its report only waits to be sent. `hariIni` is the day in WITA. */
export function hitungTerlambatTugas(
  { statusTampil, tenggat, terlambat, dilaporkan }: ItemTugas,
  hariIni: string,
): boolean {
  if (dilaporkan) return false;
  return STATUS_TAMPIL_DITUGASKAN_KE_SAYA.includes(statusTampil) && (tenggat ? tenggat < hariIni : terlambat);
}

/** What is late or an emergency comes first, then what is due soonest, then what is new. */
export function urutkanTugas<Item extends ItemTugas>(items: readonly Item[], hariIni: string): Item[] {
  const mendesak = new Set(items.filter((item) => item.prioritas === 'DARURAT' || hitungTerlambatTugas(item, hariIni)));
  return [...items].sort((a, b) => {
    const selisih = Number(mendesak.has(b)) - Number(mendesak.has(a));
    if (selisih !== 0) return selisih;
    if (a.tenggat === b.tenggat) return naik(b.dibuatPada, a.dibuatPada) || a.kode.localeCompare(b.kode);
    if (!a.tenggat || !b.tenggat) return a.tenggat ? -1 : 1;
    return naik(a.tenggat, b.tenggat);
  });
}

/** Counts the work that waits to be started. */
export const hitungLencanaTugas = (items: readonly ItemTugas[]): number =>
  items.filter(({ statusTampil }) => statusTampil === 'DITUGASKAN').length;

/** The findings that the box holds, as such or through their work order. */
export function idTemuanDiKotakTugas(items: readonly ItemTugas[]): Set<string> {
  return new Set(items.flatMap(({ sumber, id, temuanId }) => (sumber === 'TEMUAN' ? id : temuanId || [])));
}

/** Stays the same until the box tells something new of its tasks. Their order says nothing. */
export const sidikTugas = (items: readonly ItemTugas[]): string =>
  items
    .map((item) => [kunciItemTugas(item), item.diperbarui, item.foto?.grup].join('|'))
    .sort()
    .join();

export function tanpaYangDiKotakTugas<Baris extends { id: string }>(
  daftar: readonly Baris[],
  ids: ReadonlySet<string>,
): Baris[] {
  return daftar.filter(({ id }) => !ids.has(id));
}

export type KelompokTugas = 'JARINGAN' | 'GARDU';
export type ChipJenis = ModulWo | 'temuan';
export type JumlahKelompok = Readonly<Partial<Record<KelompokTugas, number>>>;

export const CHIP_PER_KELOMPOK = {
  JARINGAN: ['eksekusi_row', 'eksekusi_p0', 'pemeliharaan_jtmr', 'temuan'],
  GARDU: ['pemeliharaan_gardu', 'penyeimbangan_gardu', 'pengukuran_gardu', 'temuan'],
} as const satisfies Record<KelompokTugas, ChipJenis[]>;

export const LABEL_CHIP_JENIS = {
  pemeliharaan_gardu: 'Pemeliharaan',
  penyeimbangan_gardu: 'Penyeimbangan',
  pengukuran_gardu: 'Pengukuran',
  eksekusi_row: 'Eksekusi ROW',
  eksekusi_p0: 'Eksekusi P0',
  pemeliharaan_jtmr: 'Pemeliharaan JTM/R',
  temuan_vegetasi: 'Temuan',
  temuan_non_vegetasi: 'Temuan',
  temuan: 'Temuan',
} as const;

export function kelompokTugasHp({ sumber, jenis, kodeGardu }: ItemTugas): KelompokTugas {
  const diJaringan = sumber === 'TEMUAN' ? !kodeGardu : isWoTemuan(jenis);
  return diJaringan ? 'JARINGAN' : 'GARDU';
}

export function chipJenisTugas({ sumber, jenis }: ItemTugas): keyof typeof LABEL_CHIP_JENIS | null {
  return sumber === 'TEMUAN' ? 'temuan' : jenis;
}

const menerima = (modul: ChipJenis, role: Peran) =>
  !!jenisWo(modul)?.peranPenerima.some((penerima) => penerima === role);

/** The kinds of a group that a role can filter by. */
export function chipUntukPeran(kelompok: KelompokTugas, role: Role | null | undefined, pemantau: boolean): ChipJenis[] {
  const chip: readonly ChipJenis[] = CHIP_PER_KELOMPOK[kelompok];
  if (!pemantau) return chip.filter((satu) => menerima(satu, role));
  return chip.filter((satu) => satu !== 'temuan' || (!!role && ROLE_PEMBUAT_PENUGASAN.includes(role)));
}

export function kelompokTampil(role: Peran, pemantau: boolean, jumlah: JumlahKelompok): KelompokTugas[] {
  return (['JARINGAN', 'GARDU'] as const).filter(
    (kelompok) =>
      pemantau || (jumlah[kelompok] ?? 0) > 0 || CHIP_PER_KELOMPOK[kelompok].some((satu) => menerima(satu, role)),
  );
}

/** The group that is chosen first: the one that holds more. */
export function kelompokBawaan(kelompok: readonly KelompokTugas[], jumlah: JumlahKelompok): KelompokTugas {
  if (kelompok.length === 1 && kelompok[0]) return kelompok[0];
  return (jumlah.GARDU ?? 0) > (jumlah.JARINGAN ?? 0) ? 'GARDU' : 'JARINGAN';
}

/** Whether one defect of the task is of a chosen category and a chosen kind. An empty choice leaves nothing out. */
export function cocokItemTemuan(
  { itemTemuan = [] }: ItemTugas,
  kategori: readonly string[],
  jenis: readonly string[],
): boolean {
  if (kategori.length === 0 && jenis.length === 0) return true;
  const cocok = (pilihan: readonly string[], nilai: string | null) =>
    pilihan.length === 0 || (nilai !== null && pilihan.includes(nilai));
  return itemTemuan.some((item) => cocok(kategori, item.kategori) && cocok(jenis, item.jenis));
}
