import { v7 as uuidv7 } from 'uuid';

import { EKSEKUTOR_KOSONG, type IsianEksekutor } from '@/components/laporan/form/eksekutor';
import type { DenganMaterial } from '@/components/laporan/form/rincian/baris';
import type { IsianGardu } from '@/features/gardu/form/isian';
import {
  adaNilai,
  bacaNilai,
  nilaiKosong,
  perFase,
  tanpaTigaFasa,
  type NilaiSisi,
} from '@/features/pengukuran-gardu/aturan/fase';
import { tepatSatuFasa } from '@/features/pengukuran-gardu/aturan/snapshot';
import {
  jurusanTerisi,
  tanpaFotoJurusan,
  ubahJurusan,
  type DenganJurusan,
  type ModelJurusan,
} from '@/features/pengukuran-gardu/form/jurusan';
import type { SetFoto } from '@/features/pengukuran-gardu/form/slot-foto';

import type { EvidenAwal } from '../aturan/eviden';
import { keKolom, fotoFieldLabel, perSisi, semuaSel, type PerSisi, type SelSeimbang } from '../aturan/sisi';
import type { UsulanSeimbang } from '../aturan/usulan';

/** One outgoing direction. Its number is its place in the list. */
export interface IsianJurusanSeimbang extends PerSisi<NilaiSisi> {
  id: string;
  diseimbangkan: boolean;
  /** The readings before the work that a proposal has filled in. */
  usulan?: NilaiSisi;
}

/** The values of a balancing's form. Those of the mode that isn't chosen stay, and are left out of the save. */
export interface IsianSeimbang extends IsianGardu, IsianEksekutor, DenganMaterial, DenganJurusan<IsianJurusanSeimbang> {
  tanggal: string;
  keterangan: string;
  /** The readings at the busbar. */
  induk: PerSisi<NilaiSisi>;
  usulan: UsulanSeimbang | null;
  /** The label of the proposal that was applied. */
  usulanDipakai: string | null;
  /** The evidence that an edit began with. The save compares with it to find what was taken out. */
  evidenAwal: readonly EvidenAwal[];
}

export const SISI_KOSONG = perSisi(() => nilaiKosong);

export const MODEL_JURUSAN: ModelJurusan<IsianJurusanSeimbang> = {
  baru: () => ({ id: uuidv7(), diseimbangkan: false, ...SISI_KOSONG }),
  terisi: ({ sebelum, sesudah }) => adaNilai(sebelum) || adaNilai(sesudah),
};

export const FIELD_FOTO_FASA: SetFoto = semuaSel().map((sel) => ({ ...sel, label: fotoFieldLabel(sel) }));

export function isianBaru(gardu: IsianGardu, hariIni: string): IsianSeimbang {
  return {
    ...gardu,
    ...EKSEKUTOR_KOSONG,
    tanggal: hariIni,
    keterangan: '',
    modeUkur: 'INDUK',
    modeAwal: 'INDUK',
    induk: SISI_KOSONG,
    jurusan: [],
    usulan: null,
    usulanDipakai: null,
    materials: [],
    evidenAwal: [],
    photos: {},
  };
}

/** The patch that stores one typed reading. */
export function ubahNilai(jurusanId: string | null, { fase, sisi }: SelSeimbang, teks: string) {
  const ganti = <Set extends PerSisi<NilaiSisi>>(set: Set): Set => ({ ...set, [sisi]: { ...set[sisi], [fase]: teks } });
  if (jurusanId !== null) return ubahJurusan<IsianJurusanSeimbang>(jurusanId, ganti);
  return ({ induk }: IsianSeimbang) => ({ induk: ganti(induk) });
}

/** The twelve columns of typed readings. */
export const kolomDariNilai = (nilai: PerSisi<NilaiSisi>) => keKolom(perSisi((sisi) => bacaNilai(nilai[sisi])));

export function susunJurusanSeimbangPayload(jurusan: readonly IsianJurusanSeimbang[]) {
  return jurusan.map((satu, ke) => ({
    id: satu.id,
    nomor: ke + 1,
    diseimbangkan: satu.diseimbangkan,
    ...kolomDariNilai(satu),
  }));
}

/** The values with the readings that the form shows. It hides S, T and FF of a single-phase substation, but keeps them. */
export function ukuranTampil<Isian extends Pick<IsianSeimbang, 'garduSnapshot' | 'induk' | 'jurusan'>>(
  isian: Isian,
): Isian {
  if (!tepatSatuFasa(isian.garduSnapshot)) return isian;
  const tampil = (set: PerSisi<NilaiSisi>) => perSisi((sisi) => tanpaTigaFasa(set[sisi]));
  const jurusan = isian.jurusan.map((satu) => ({ ...satu, ...tampil(satu) }));
  return { ...isian, induk: tampil(isian.induk), jurusan };
}

/** Whether a proposal would replace anything. */
export function jurusanAdaIsian(isian: IsianSeimbang): boolean {
  return isian.jurusan.some(({ id }) => jurusanTerisi(isian, id, MODEL_JURUSAN));
}

/** A measurement's readings are those before the work. */
const jurusanDariUsulan = (usulan: UsulanSeimbang): IsianJurusanSeimbang[] =>
  usulan.jurusan.map((sebelum) => ({ ...MODEL_JURUSAN.baru(), sebelum, usulan: sebelum }));

/** Puts the proposal's directions in place of the form's. Their photos have to be taken anew. */
export function terapkanUsulan(usulan: UsulanSeimbang, lama: IsianSeimbang): IsianSeimbang {
  return {
    ...lama,
    modeUkur: 'JURUSAN',
    jurusan: jurusanDariUsulan(usulan),
    photos: tanpaFotoJurusan(lama),
    usulan: null,
    usulanDipakai: usulan.label,
  };
}

/** Takes a proposal's readings out again: they are those of the substation that was chosen before. What was typed stays. */
export function lepasUsulan({ jurusan }: IsianSeimbang): Partial<IsianSeimbang> {
  const lepas = ({ usulan, sebelum, ...satu }: IsianJurusanSeimbang): IsianJurusanSeimbang => ({
    ...satu,
    sebelum: perFase((fase) => (usulan && sebelum[fase] === usulan[fase] ? '' : sebelum[fase])),
  });
  return { usulanDipakai: null, jurusan: jurusan.map(lepas) };
}
