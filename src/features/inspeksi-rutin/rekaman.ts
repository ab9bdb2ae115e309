import type { TemuanItem } from '@/shared/schemas/temuan';

import type { AlatTier2, PengukuranTier2, SebagianAlat } from './aturan/ukur';

type Teks = string | null;

/** In the order of the recap's choices. "DITUTUP_OTOMATIS" was closed without a finish, because its days were over. */
export const STATUS_SESI = ['AKTIF', 'SELESAI', 'DITUTUP_OTOMATIS', 'DIBATALKAN'] as const;
export type StatusSesi = (typeof STATUS_SESI)[number];

/** 1 is the visual patrol, 2 the one with measuring instruments. */
export type Tier = 1 | 2;

/** "WEB" is a patrol that was recorded after the fact. */
export type SumberSesi = 'HP' | 'WEB';

export type KondisiHasil = 'BAIK' | 'TEMUAN';
export const kondisiDari = (nilai: unknown): KondisiHasil => (nilai === 'TEMUAN' ? 'TEMUAN' : 'BAIK');

/** A finding that the server has made from a result. */
export interface TemuanHasil {
  id: string;
  idLaporan: Teks;
  status: Teks;
  fotoEvidenUrls?: readonly string[];
}

export type ItemHasil = { [kolom in keyof Required<TemuanItem>]: Exclude<TemuanItem[kolom], undefined> } & {
  kategori: string;
};

/** One checked point of a patrol with its photos: a place on the line, or a substation beside it. */
export interface HasilInspeksi {
  /** Made on the phone, and kept by the server. */
  id: string;
  /** The result's place in the session, from 0. */
  urutan: number;
  kondisi: KondisiHasil;
  penyulang: Teks;
  zona: Teks;
  segmen: string;
  /** False for a segment that was typed by hand. */
  segmenTerdaftar: boolean;
  tiangId: Teks;
  kodeTiang: Teks;
  jarakTiangM: number | null;
  objek: 'JARINGAN' | 'GARDU';
  asetGarduId: Teks;
  kodeGardu: Teks;
  /** Known only from the server. */
  jarakGarduM?: number | null;
  latitude: number | null;
  longitude: number | null;
  catatan: Teks;
  items: readonly ItemHasil[];
  /** When the main photo was taken. */
  diambilAt: string;
  /** The main photo on this phone, and on the server. */
  fotoUri: Teks;
  fotoUrl: Teks;
  /** Files on this phone; after a correction also the server's addresses that were kept. */
  evidenUris?: readonly string[];
  temuan: readonly TemuanHasil[];
  temuanDihapus?: boolean;
  pengukuran?: readonly PengukuranTier2[] | null;
  fotoUkurUris?: SebagianAlat<readonly string[]>;
}

/** One patrol. Times are texts in UTC, days are days in WITA. */
export interface SesiInspeksi {
  /** Made on the phone, and kept by the server. */
  id: string;
  userId: string;
  /** The report code that the server gives. */
  idLaporan: Teks;
  status: StatusSesi;
  /** Absent means "HP". */
  sumber?: SumberSesi;
  up3: string;
  ulp: string;
  tanggalInspeksi: string;
  mulaiAt: string;
  selesaiAt: Teks;
  /** The plan. A zone only with a feeder, a segment only with a zone. */
  penyulangTujuan: Teks;
  zonaTujuan: Teks;
  segmenTujuan: Teks;
  catatan: Teks;
  hasil: readonly HasilInspeksi[];
  tier?: Tier;
  alat?: readonly AlatTier2[];
  /** When it last went on after an end. */
  dilanjutkanAt?: Teks;
  /** This phone alone has closed it, by its clock. */
  lewatHari?: boolean;
  /** Its start was deleted from the outbox, so the server will never have it without a retry. */
  tanpaMulai?: boolean;
}

export const tierSesi = ({ tier }: Pick<SesiInspeksi, 'tier'>): Tier => (tier === 2 ? 2 : 1);
