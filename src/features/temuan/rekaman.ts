import { bukanPesan, daftarJawaban } from '@/shared/api/daftar-jawaban';
import { objectAnswer, UNKNOWN_ANSWER } from '@/shared/api/http';
import type { Laporan } from '@/shared/laporan/rekaman';
import type { TemuanItem } from '@/shared/schemas/temuan';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import {
  angkaAtauNull,
  bacaAnggota,
  daftarAnggota,
  daftarDari,
  daftarTeks,
  sebagaiTeks,
  teksAtauNull,
} from '@/shared/util/nilai';

type Teks = string | null;

/** One defect of a finding. The server gives each its place. */
export interface ItemTemuanRecord extends TemuanItem {
  id?: Teks;
  urutan?: number | null;
}

/** A work order that was given out for a finding. */
export interface WorkOrderTemuan {
  id: string;
  kode?: Teks;
  /** Its kind, a key of `JENIS_WO_HP`. */
  modul?: Teks;
  peranPenerima?: Teks;
  status?: Teks;
}

/** A finding as the server sends it, or as the phone keeps a new one. Members that aren't listed here are kept. */
export interface TemuanRecord extends Pick<
  Laporan,
  'createdBy' | 'createdByName' | 'createdByEmail' | 'workflowHistory'
> {
  id: string;
  /** Its code, given by the server. Older answers call it `idTemuan`. */
  idLaporan?: Teks;
  idTemuan?: Teks;
  status?: Teks;
  /** "VEGETASI" or "NON_VEGETASI". */
  klasifikasi?: Teks;
  /** "JARINGAN", or "GARDU" with the two fields below. */
  objek?: Teks;
  asetGarduId?: Teks;
  kodeGardu?: Teks;
  up3?: Teks;
  ulp?: Teks;
  /** The ULP as the server compares it. */
  ulpKey?: Teks;
  subUlp?: Teks;
  penyulang?: Teks;
  zona?: Teks;
  segmen?: Teks;
  latitude?: number | null;
  longitude?: number | null;
  deskripsi?: Teks;
  /** "YYYY-MM-DD", or a date with a time. */
  tanggalTemuan?: Teks;
  items?: readonly ItemTemuanRecord[] | null;
  /** Photos of the condition, and of the evidence. */
  fotoUrls?: readonly string[] | null;
  fotoEvidenUrls?: readonly string[] | null;
  /** The executor role that it was handed to. */
  delegatedToRole?: Teks;
  /** 2 for a finding of the measuring instruments. Read these with `tierDari`, `bacaPengukuran` and `alatDari`. */
  tier?: unknown;
  pengukuran?: unknown;
  alatUkur?: unknown;
  /** The worst level of its measurements. */
  tingkatUkur?: Teks;
  diukurAt?: Teks;
  /** The patrol result that it comes from. */
  inspeksiHasilId?: Teks;
  createdAt?: Teks;
  updatedAt?: Teks;
  /** Only a single read has what follows. */
  workOrders?: readonly WorkOrderTemuan[] | null;
  /** The patrol session that it comes from. */
  inspeksiAsal?: {
    id?: Teks;
    idLaporan?: Teks;
    tier?: number | null;
    tanggalInspeksi?: Teks;
    petugas?: Teks;
  } | null;
  gardu?: { kodeGardu?: Teks; alamat?: Teks; latitude?: number | null; longitude?: number | null } | null;
}

const PEMBUAT = { createdBy: teksAtauNull, createdByName: teksAtauNull, createdByEmail: teksAtauNull };

const ITEM = {
  id: teksAtauNull,
  masterTemuanId: teksAtauNull,
  kategori: teksAtauNull,
  jenis: teksAtauNull,
  prioritas: teksAtauNull,
  jumlah: angkaAtauNull,
  urutan: angkaAtauNull,
};

const TEKS_WO = { kode: teksAtauNull, modul: teksAtauNull, peranPenerima: teksAtauNull, status: teksAtauNull };

const bacaWorkOrder = (nilai: unknown): WorkOrderTemuan[] =>
  daftarDari(nilai, (entri) => {
    const id = sebagaiTeks(entri.id);
    return id === '' ? null : Object.assign(bacaAnggota(entri, TEKS_WO), { id });
  });

const ASAL = {
  id: teksAtauNull,
  idLaporan: teksAtauNull,
  tier: angkaAtauNull,
  tanggalInspeksi: teksAtauNull,
  petugas: teksAtauNull,
};
const GARDU = { kodeGardu: teksAtauNull, alamat: teksAtauNull, latitude: angkaAtauNull, longitude: angkaAtauNull };

const TEMUAN = {
  ...PEMBUAT,
  idLaporan: teksAtauNull,
  idTemuan: teksAtauNull,
  status: teksAtauNull,
  klasifikasi: teksAtauNull,
  objek: teksAtauNull,
  asetGarduId: teksAtauNull,
  kodeGardu: teksAtauNull,
  up3: teksAtauNull,
  ulp: teksAtauNull,
  ulpKey: teksAtauNull,
  subUlp: teksAtauNull,
  penyulang: teksAtauNull,
  zona: teksAtauNull,
  segmen: teksAtauNull,
  latitude: angkaAtauNull,
  longitude: angkaAtauNull,
  deskripsi: teksAtauNull,
  tanggalTemuan: teksAtauNull,
  items: daftarAnggota(ITEM),
  fotoUrls: daftarTeks,
  fotoEvidenUrls: daftarTeks,
  delegatedToRole: teksAtauNull,
  tingkatUkur: teksAtauNull,
  diukurAt: teksAtauNull,
  inspeksiHasilId: teksAtauNull,
  createdAt: teksAtauNull,
  updatedAt: teksAtauNull,
  workOrders: bacaWorkOrder,
  inspeksiAsal: (nilai: unknown) => (isPlainObject(nilai) ? bacaAnggota(nilai, ASAL) : null),
  gardu: (nilai: unknown) => (isPlainObject(nilai) ? bacaAnggota(nilai, GARDU) : null),
};

function bacaBaris(entri: PlainObject): TemuanRecord | null {
  const id = sebagaiTeks(entri.id);
  return id === '' ? null : Object.assign(bacaAnggota(entri, TEMUAN), { id });
}

export function bacaTemuan(jawaban: unknown): TemuanRecord {
  const temuan = bacaBaris(objectAnswer(jawaban));
  if (!temuan) throw new Error(UNKNOWN_ANSWER);
  return temuan;
}

export const bacaDaftarTemuan = (jawaban: unknown): { temuan: TemuanRecord[] } => ({
  temuan: daftarJawaban(objectAnswer(jawaban).temuan, bacaBaris),
});

/** The reports that were started from a finding, by their kind. */
export type RantaiLaporan = Record<'row' | 'p0' | 'jtmr', Laporan[]>;

const LAPORAN = { ...PEMBUAT, idLaporan: teksAtauNull, status: teksAtauNull, tanggal: teksAtauNull, ulp: teksAtauNull };

function bacaLaporan(entri: PlainObject): Laporan | null {
  const id = sebagaiTeks(entri.id);
  return id === '' ? null : Object.assign(bacaAnggota(entri, LAPORAN), { id });
}

export function bacaRantai(jawaban: unknown): RantaiLaporan {
  const { row, p0, jtmr } = bukanPesan(jawaban);
  return { row: daftarDari(row, bacaLaporan), p0: daftarDari(p0, bacaLaporan), jtmr: daftarDari(jtmr, bacaLaporan) };
}
