import type { TemuanItem } from '@/shared/schemas/temuan';
import { isPlainObject } from '@/shared/util/json';
import { nowIsoUtc } from '@/shared/util/wita';

import { alatDari, bacaPengukuran, tierDari, type AlatTier2, type PengukuranTier2 } from './aturan/ukur';

type Teks = string | null;

export type StatusSesi =
  | 'AKTIF'
  | 'SELESAI'
  /** Closed without a finish, because its days were over. */
  | 'DITUTUP_OTOMATIS'
  | 'DIBATALKAN';

/** 1 is the visual patrol, 2 the one with measuring instruments. */
export type Tier = 1 | 2;

/** "WEB" is a patrol that was recorded after the fact. */
export type SumberSesi = 'HP' | 'WEB';

export type KondisiHasil = 'BAIK' | 'TEMUAN';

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
  /** Its place in the session, from 0. */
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
  fotoUkurUris?: Partial<Record<AlatTier2, readonly string[]>>;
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
}

export const tierSesi = ({ tier }: Pick<SesiInspeksi, 'tier'>): Tier => (tier === 2 ? 2 : 1);

/** The server's header of a session. Everything but the id may be missing. */
export interface KepalaSesiServer {
  id: string;
  idLaporan?: Teks;
  status: StatusSesi;
  sumber?: Teks;
  up3?: Teks;
  ulp?: Teks;
  tanggalInspeksi: string;
  mulaiAt?: Teks;
  selesaiAt?: Teks;
  dilanjutkanAt?: Teks;
  updatedAt?: Teks;
  penyulangTujuan?: Teks;
  zonaTujuan?: Teks;
  segmenTujuan?: Teks;
  catatan?: Teks;
  tier?: number | string | null;
  alat?: readonly string[] | null;
  objek?: Teks;
  createdBy?: Teks;
  createdByName?: Teks;
  jumlahHasil?: number | null;
  jumlahTemuan?: number | null;
  alasanBatal?: Teks;
}

export type HasilServer = Pick<HasilInspeksi, 'id' | 'kondisi' | 'segmen'> & {
  readonly [kolom in Exclude<keyof HasilInspeksi, 'id' | 'kondisi' | 'segmen' | 'items'> | 'penyulangKey']?: unknown;
} & { items?: readonly (Partial<ItemHasil> & { kategori: string })[] | null };

export interface TemuanSesiServer {
  id: string;
  idLaporan?: Teks;
  status?: Teks;
  klasifikasi?: Teks;
  items?: readonly Partial<ItemHasil>[] | null;
  deskripsi?: Teks;
  /** The result that it was made from. */
  inspeksiHasilId?: Teks;
}

/** The server's copy of one session. */
export interface DetailSesiServer {
  inspeksi: KepalaSesiServer;
  hasil?: readonly HasilServer[] | null;
  /** The segments that it touched, and whether each was shown to be walked. */
  segmen?: readonly { penyulang?: Teks; zona?: Teks; segmen?: Teks; terbukti?: boolean }[] | null;
  temuan?: readonly TemuanSesiServer[] | null;
  /** The largest gap between two points that still counts as walked. */
  celahSusurMeter?: number | null;
}

/** One row of a list of sessions. Of the server's rows nothing is checked: read `tier` and `alat` with their functions. */
export interface RingkasanSesi {
  id: string;
  idLaporan?: Teks;
  status: StatusSesi;
  sumber?: Teks;
  up3?: Teks;
  ulp?: Teks;
  penyulangTujuan?: Teks;
  zonaTujuan?: Teks;
  segmenTujuan?: Teks;
  tanggalInspeksi: string;
  mulaiAt?: Teks;
  selesaiAt?: Teks;
  jumlahHasil: number;
  jumlahTemuan: number;
  jumlahSegmen: number;
  createdBy?: Teks;
  createdByName?: Teks;
  alasanBatal?: Teks;
  tier?: number | string | null;
  alat?: readonly string[] | null;
  /** The row stands for a session that only this phone has. */
  lokal?: boolean;
  /** Only in a list that was asked for one feeder. */
  hasilPenyulang?: number;
  temuanPenyulang?: number;
}

/** The last patrol of a line's segment. */
export interface KunjunganSegmen {
  saluranId: string;
  tanggalTerakhir: string;
}

/** Whether an answer is a session. A login page of a hotspot is not. */
export const adalahDetailSesi = (data: unknown): data is DetailSesiServer =>
  isPlainObject(data) &&
  isPlainObject(data.inspeksi) &&
  typeof data.inspeksi.id === 'string' &&
  data.inspeksi.id !== '';

/** The number of a field that the server may send as a text. */
function bacaAngkaServer(nilai: unknown): number | null {
  const angka = typeof nilai === 'string' ? Number(nilai) : nilai;
  return typeof angka === 'number' && Number.isFinite(angka) ? angka : null;
}

const teksServer = (nilai: unknown): Teks => (typeof nilai === 'string' ? nilai : null);

const bacaItem = ({
  masterTemuanId,
  kategori,
  jenis,
  prioritas,
  jumlah,
}: Partial<ItemHasil> & { kategori: string }) => ({
  masterTemuanId: masterTemuanId ?? null,
  kategori,
  jenis: jenis ?? null,
  prioritas: prioritas ?? null,
  jumlah: jumlah ?? null,
});

function bacaHasil(baris: HasilServer): HasilInspeksi {
  const gardu = baris.objek === 'GARDU';
  return {
    id: baris.id,
    urutan: (baris.urutan as number | null | undefined) ?? 0,
    kondisi: baris.kondisi,
    penyulang: teksServer(baris.penyulang) ?? (teksServer(baris.penyulangKey) || null),
    zona: teksServer(baris.zona) || null,
    segmen: baris.segmen,
    segmenTerdaftar: Boolean(baris.segmenTerdaftar),
    tiangId: teksServer(baris.tiangId),
    kodeTiang: teksServer(baris.kodeTiang),
    jarakTiangM: bacaAngkaServer(baris.jarakTiangM),
    objek: gardu ? 'GARDU' : 'JARINGAN',
    asetGarduId: gardu ? teksServer(baris.asetGarduId) : null,
    kodeGardu: gardu ? teksServer(baris.kodeGardu) : null,
    jarakGarduM: gardu ? bacaAngkaServer(baris.jarakGarduM) : null,
    latitude: bacaAngkaServer(baris.latitude),
    longitude: bacaAngkaServer(baris.longitude),
    catatan: teksServer(baris.catatan),
    items: (baris.items ?? []).map(bacaItem),
    diambilAt: teksServer(baris.diambilAt) ?? nowIsoUtc(0),
    fotoUri: null,
    fotoUrl: teksServer(baris.fotoUrl),
    temuan: Array.isArray(baris.temuan) ? (baris.temuan as readonly TemuanHasil[]) : [],
    temuanDihapus: Boolean(baris.temuanDihapus),
    pengukuran: bacaPengukuran(baris.pengukuran),
  };
}

export const hasilDariServer = ({ hasil }: DetailSesiServer): HasilInspeksi[] => (hasil ?? []).map(bacaHasil);

/** The server's session as this phone holds it. It has lost `sumber` and `createdBy`, which only the header tells. */
export function sesiDariServer(detail: DetailSesiServer, userId: string, sekarang = Date.now()): SesiInspeksi {
  const { inspeksi } = detail;
  return {
    id: inspeksi.id,
    userId,
    idLaporan: inspeksi.idLaporan ?? null,
    status: inspeksi.status,
    up3: inspeksi.up3 ?? '',
    ulp: inspeksi.ulp ?? '',
    tanggalInspeksi: inspeksi.tanggalInspeksi,
    mulaiAt: inspeksi.mulaiAt ?? nowIsoUtc(sekarang),
    selesaiAt: inspeksi.selesaiAt ?? null,
    penyulangTujuan: inspeksi.penyulangTujuan ?? null,
    zonaTujuan: inspeksi.zonaTujuan ?? null,
    segmenTujuan: inspeksi.segmenTujuan ?? null,
    catatan: inspeksi.catatan ?? null,
    hasil: hasilDariServer(detail),
    tier: tierDari(inspeksi.tier),
    alat: alatDari(inspeksi.alat),
    dilanjutkanAt: inspeksi.dilanjutkanAt ?? null,
  };
}
