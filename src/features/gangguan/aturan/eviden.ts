import { DAY_MS } from '@/shared/util/durasi';

import type { BarisGangguan } from '../rekaman';
import { saatDari } from './dasar';
import { menungguEviden } from './ringkas';

/** An outage that has no photo so many days after it happened is late. */
export const TENGGAT_EVIDEN_HARI = 3;
export const JENDELA_DILENGKAPI_HARI = 7;

const sejak = (saat: string, sekarang: number) => sekarang - saatDari(saat);

export const terlambatEviden = (baris: BarisGangguan, sekarang: number): boolean =>
  menungguEviden(baris) && sejak(baris.waktuKejadian, sekarang) > TENGGAT_EVIDEN_HARI * DAY_MS;

/** The age of an outage in whole days. */
export const umurHari = ({ waktuKejadian }: BarisGangguan, sekarang: number): number =>
  Math.max(0, Math.floor(sejak(waktuKejadian, sekarang) / DAY_MS) || 0);

interface CekMutu {
  key: string;
  label: string;
  /** Whether an outage fails the check. */
  gagal: (baris: BarisGangguan, sekarang: number) => boolean;
  /** The oldest is the most urgent. */
  terlamaDulu?: boolean;
}

export const CEK_MUTU = [
  { key: 'menunggu', label: 'Menunggu eviden (tanpa foto)', gagal: menungguEviden, terlamaDulu: true },
  {
    key: 'terlambat',
    label: `Terlambat > ${TENGGAT_EVIDEN_HARI} hari tanpa foto`,
    gagal: terlambatEviden,
    terlamaDulu: true,
  },
  {
    key: 'tanpaKoordinat',
    label: 'Tanpa koordinat',
    gagal: ({ latitude, longitude }) => latitude === null || longitude === null,
  },
  { key: 'tanpaNyala', label: 'Jam nyala belum tercatat', gagal: ({ waktuNyala }) => !waktuNyala },
  { key: 'tanpaIndikasi', label: 'Indikasi relay belum diisi', gagal: ({ indikasi }) => indikasi.length === 0 },
] as const satisfies readonly CekMutu[];
export type KunciCek = (typeof CEK_MUTU)[number]['key'];

export const cariCek = (key: KunciCek): CekMutu => CEK_MUTU.find((cek) => cek.key === key)!;

/** Whether a check lists the outage, which means that the outage fails it. */
export const lolosCek = (baris: BarisGangguan, key: KunciCek, sekarang: number): boolean =>
  cariCek(key).gagal(baris, sekarang);

/** How complete the photos of a group of outages are. */
export interface RekapEviden {
  label: string;
  /** Each way in which the records write the group's name. */
  ejaan: readonly string[];
  kejadian: number;
  berfoto: number;
  menunggu: number;
  terlambat: number;
  /** The age in days of the oldest outage without a photo. */
  tertuaHari?: number;
  /** Got their first photo within the last days. */
  dilengkapi: number;
}

const kosong = (label: string) => ({
  label,
  kejadian: 0,
  berfoto: 0,
  menunggu: 0,
  terlambat: 0,
  dilengkapi: 0,
  ejaan: new Map<string, string>(),
  tertuaHari: undefined as number | undefined,
});

function tambah(grup: ReturnType<typeof kosong>, baris: BarisGangguan, sekarang: number): void {
  const menunggu = menungguEviden(baris);
  grup.kejadian++;
  if (!menunggu) {
    const { evidenPertamaAt } = baris;
    grup.berfoto++;
    if (evidenPertamaAt && sejak(evidenPertamaAt, sekarang) <= JENDELA_DILENGKAPI_HARI * DAY_MS) grup.dilengkapi++;
    return;
  }
  grup.menunggu++;
  if (terlambatEviden(baris, sekarang)) grup.terlambat++;
  grup.tertuaHari = Math.max(grup.tertuaHari ?? 0, umurHari(baris, sekarang));
}

const selesai = ({ ejaan, ...grup }: ReturnType<typeof kosong>): RekapEviden => ({
  ...grup,
  ejaan: [...ejaan.values()],
});

/** Groups by a name, of which "ULP Kota" and "kota" are one, the latest first. */
export function rekapEviden(
  rows: readonly BarisGangguan[],
  label: (baris: BarisGangguan) => string,
  sekarang: number,
): { baris: RekapEviden[]; total: RekapEviden } {
  const total = kosong('Total');
  const perKunci = new Map<string, ReturnType<typeof kosong>>();
  for (const baris of rows) {
    if (baris.status !== 'AKTIF') continue;
    const nama = label(baris);
    const kunci = nama
      .trim()
      .toUpperCase()
      .replace(/^ULP\s+/, '');
    const grup = perKunci.get(kunci) ?? kosong(nama);
    perKunci.set(kunci, grup);
    if (!grup.ejaan.has(nama.trim().toUpperCase())) grup.ejaan.set(nama.trim().toUpperCase(), nama.trim());
    tambah(grup, baris, sekarang);
    tambah(total, baris, sekarang);
  }
  const urut = [...perKunci.values()].sort(
    (a, b) => b.terlambat - a.terlambat || b.menunggu - a.menunggu || a.label.localeCompare(b.label, 'id'),
  );
  return { baris: urut.map(selesai), total: selesai(total) };
}
