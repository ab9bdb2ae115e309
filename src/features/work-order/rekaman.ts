import * as v from 'valibot';

import { objectAnswer } from '@/shared/api/http';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import {
  angkaAtauNull,
  bacaAnggota,
  daftarDari,
  daftarTeks,
  objekAtauKosong,
  sebagaiTeks,
  teksAtauNull,
} from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';

import { isModulWo, type ModulWo } from './jenis';
import { normalisasiStatusWo, type PrioritasWo, type StatusWo } from './status';

type Teks = string | null;

/** A job that the team lead asks for. */
export interface PekerjaanWo {
  kategoriPkr?: Teks;
  jenisPkr?: Teks;
  item?: Teks;
  tindakan?: Teks;
  jumlah?: number | null;
  satuan?: Teks;
}

export interface LaporanTertautWo {
  id: string;
  idLaporan?: Teks;
  status?: Teks;
  tanggal?: Teks;
  waktu?: Teks;
  mode?: Teks;
  createdByName?: Teks;
  keterangan?: Teks;
  /** "approve", "reject", or what else the team lead has decided. */
  keputusan?: { aksi?: Teks; oleh?: Teks; catatan?: Teks };
}

export interface RiwayatWo {
  seq?: number;
  at?: string;
  action?: string;
  to?: StatusWo;
  byName?: Teks;
  note?: Teks;
}

/** Reads a field that the server may leave out or send in another type. */
const dibaca = <Nilai>(baca: (nilai: unknown) => Nilai) => v.optional(v.pipe(v.unknown(), v.transform(baca)), null);

const PEKERJAAN = {
  kategoriPkr: teksAtauNull,
  jenisPkr: teksAtauNull,
  item: teksAtauNull,
  tindakan: teksAtauNull,
  jumlah: angkaAtauNull,
  satuan: teksAtauNull,
};

const LAPORAN_TERTAUT = {
  idLaporan: teksAtauNull,
  status: teksAtauNull,
  tanggal: teksAtauNull,
  waktu: teksAtauNull,
  mode: teksAtauNull,
  createdByName: teksAtauNull,
  keterangan: teksAtauNull,
};

const KEPUTUSAN = { aksi: teksAtauNull, oleh: teksAtauNull, catatan: teksAtauNull };

function bacaLaporanTertaut(isi: PlainObject): LaporanTertautWo | null {
  const id = sebagaiTeks(isi.id);
  const keputusan = isPlainObject(isi.keputusan) ? bacaAnggota(isi.keputusan, KEPUTUSAN) : undefined;
  return id === '' ? null : { ...bacaAnggota(isi, LAPORAN_TERTAUT), id, keputusan };
}

const bacaLangkah = ({ seq, at, action, to, byName, note }: PlainObject): RiwayatWo => ({
  seq: angkaAtauNull(seq) ?? undefined,
  at: teksAtauNull(at) ?? undefined,
  action: teksAtauNull(action) ?? undefined,
  to: teksTerisi(to) ? normalisasiStatusWo(to) : undefined,
  byName: teksAtauNull(byName),
  note: teksAtauNull(note),
});

const salahSatu = <Pilihan extends string>(nilai: unknown, pilihan: readonly Pilihan[]) =>
  pilihan.find((satu) => satu === sebagaiTeks(nilai).toUpperCase()) ?? null;

const WAKTU_UKUR = ['SIANG', 'MALAM'] as const;
export const MODE_UKUR = ['INDUK', 'JURUSAN'] as const;

const KOLOM = {
  ...v.entriesFromList(
    ['id', 'kode', 'asetGarduId', 'peranPenerima', 'catatan', 'createdAt', 'updatedAt'],
    dibaca(sebagaiTeks),
  ),
  ...v.entriesFromList(
    ['temuanId', 'kodeGardu', 'namaGardu', 'up3', 'ulp', 'subUlp', 'penyulang', 'zona', 'segmen'],
    dibaca(teksTerisi),
  ),
  ...v.entriesFromList(['alasan', 'alasanTolak', 'alasanBatal', 'statusLaporan', 'createdByName'], dibaca(teksTerisi)),
  ...v.entriesFromList(['latitude', 'longitude'], dibaca(angkaAtauNull)),
  modul: dibaca((nilai): ModulWo => (isModulWo(nilai) ? nilai : 'pemeliharaan_gardu')),
  status: dibaca(normalisasiStatusWo),
  /** A day in WITA. */
  tenggat: dibaca(teksTerisi),
  prioritas: dibaca((nilai): PrioritasWo => salahSatu(nilai, ['TINGGI', 'DARURAT']) ?? 'NORMAL'),
  pekerjaan: dibaca((nilai): PekerjaanWo[] => daftarDari(nilai, (satu) => bacaAnggota(satu, PEKERJAAN))),
  fotoRujukanUrls: dibaca((nilai) => daftarTeks(nilai).filter(Boolean)),
  waktuUkur: dibaca((nilai) => salahSatu(nilai, WAKTU_UKUR)),
  modeUkur: dibaca((nilai) => salahSatu(nilai, MODE_UKUR)),
  jumlahLaporan: dibaca((nilai) => angkaAtauNull(nilai) ?? 0),
  terlambat: dibaca((nilai) => nilai === true),
};

const KOLOM_DETAIL = {
  ...KOLOM,
  laporan: dibaca((nilai) => daftarDari(nilai, bacaLaporanTertaut)),
  banding: dibaca((nilai) => (isPlainObject(nilai) ? nilai : null)),
  workflowHistory: dibaca((nilai) => daftarDari(nilai, bacaLangkah)),
};

const workOrderSchema = v.object(KOLOM);
const detailSchema = v.object(KOLOM_DETAIL);

export type WorkOrder = v.InferOutput<typeof workOrderSchema>;
export type DetailWorkOrder = v.InferOutput<typeof detailSchema>;

/** Never fails: a field that doesn't fit gets its default, and those that aren't known here are kept. */
export const normalisasiWorkOrder = (row: PlainObject): WorkOrder => ({ ...row, ...v.parse(workOrderSchema, row) });

export const normalisasiDetail = (row: PlainObject): DetailWorkOrder => ({ ...row, ...v.parse(detailSchema, row) });

/** A work order as the server answers its creation. */
export type WoDibuat = ReturnType<typeof bacaWoDibuat>[number];
export function bacaWoDibuat(jawaban: unknown) {
  return daftarDari(objekAtauKosong(jawaban).rows, ({ id, kode, penerimaAktif }) => ({
    id: sebagaiTeks(id),
    kode: sebagaiTeks(kode),
    /** How many active accounts get it. Null when the server doesn't say. */
    penerimaAktif: angkaAtauNull(penerimaAktif),
  }));
}

/** What the server says about a ULP's service crews. */
export type OpsiSubUlpWo = ReturnType<typeof bacaOpsiSubUlp>;
export function bacaOpsiSubUlp(jawaban: unknown) {
  const { semua, opsi, tanpaSubUlp } = objectAnswer(jawaban);
  return {
    /** Active officers in all sub-ULPs. */
    semua: angkaAtauNull(semua) ?? 0,
    opsi: daftarDari(opsi, ({ key, label, petugas }) =>
      typeof key === 'string' && key
        ? { key, label: sebagaiTeks(label) || key, petugas: angkaAtauNull(petugas) ?? 0 }
        : null,
    ),
    /** Officers whose account has no sub-ULP: they get no work orders. */
    tanpaSubUlp: angkaAtauNull(tanpaSubUlp) ?? 0,
  };
}
