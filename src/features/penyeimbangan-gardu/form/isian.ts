import { v7 as uuidv7 } from 'uuid';

import { EKSEKUTOR_KOSONG, type IsianEksekutor } from '@/components/laporan/form/eksekutor';
import { materialDari, type DenganMaterial } from '@/components/laporan/form/rincian/baris';
import { garduDariLaporan, type IsianGardu } from '@/features/gardu/form/isian';
import {
  adaNilai,
  bacaNilai,
  KUNCI_TIGA_FASA,
  NILAI_KOSONG,
  nilaiDari,
  tanpaTigaFasa,
  type Fase,
  type NilaiUkur,
} from '@/features/pengukuran-gardu/aturan/fase';
import { tepatSatuFasa } from '@/features/pengukuran-gardu/aturan/snapshot';
import {
  jurusanTerisi,
  tanpaFotoDi,
  tempatFoto,
  ubahJurusan,
  type DenganJurusan,
  type ModelJurusan,
} from '@/features/pengukuran-gardu/form/jurusan';
import { newPhotoAt, storedPhoto, type FormPhoto } from '@/shared/form/photos';
import { bungkus } from '@/shared/laporan/rekaman';
import type { PlainObject } from '@/shared/util/json';

import { alamatEviden, JENIS_EVIDEN } from '../aturan/eviden';
import {
  fieldFotoSeimbang,
  jurusanBelumTermuat,
  keKolom,
  labelTitik,
  perSisi,
  sisiJurusan,
  titikUkur,
  urlFotoSeimbang,
  type BarisBacaan,
  type PerSisi,
  type TitikUkur,
} from '../aturan/sisi';
import type { UsulanSeimbang } from '../aturan/usulan';
import type { RekamanSeimbang } from '../data';
import { jurusanLaporan } from '../foto';

/** One outgoing direction. Its number is its place in the list. */
export interface IsianJurusanSeimbang extends PerSisi<NilaiUkur> {
  id: string;
  diseimbangkan: boolean;
}

/** The values of a balancing's form. Those of the mode that isn't chosen stay, and are left out of the save. */
export interface IsianSeimbang extends IsianGardu, IsianEksekutor, DenganMaterial, DenganJurusan<IsianJurusanSeimbang> {
  tanggal: string;
  keterangan: string;
  /** The readings at the busbar. */
  induk: PerSisi<NilaiUkur>;
  usulan: UsulanSeimbang | null;
  /** The label of the proposal that was applied. */
  usulanDipakai: string | null;
}

const SISI_KOSONG = perSisi(() => NILAI_KOSONG);

export const MODEL_JURUSAN: ModelJurusan<IsianJurusanSeimbang> = {
  baru: () => ({ id: uuidv7(), diseimbangkan: false, ...SISI_KOSONG }),
  terisi: ({ sebelum, sesudah }) => adaNilai(sebelum) || adaNilai(sesudah),
};

export function isianBaru(gardu: IsianGardu, hariIni: string): IsianSeimbang {
  return {
    ...gardu,
    ...EKSEKUTOR_KOSONG,
    tanggal: hariIni,
    keterangan: '',
    modeUkur: 'INDUK',
    modeAsli: 'INDUK',
    induk: SISI_KOSONG,
    jurusan: [],
    usulan: null,
    usulanDipakai: null,
    materials: [],
    photos: {},
  };
}

/** Where the form keeps the photo of a reading. `jurusanId` is null at the busbar. */
export const tempatUkur = (jurusanId: string | null, { fase, sisi }: TitikUkur) =>
  tempatFoto(jurusanId, fieldFotoSeimbang(fase, sisi));

/** Every place for a reading's photo in the chosen mode, in the order in which they are sent. */
export function slotUkur({ modeUkur, jurusan }: Pick<IsianSeimbang, 'modeUkur' | 'jurusan'>) {
  const pemilik = modeUkur === 'JURUSAN' ? jurusan.map(({ id }) => id) : [null];
  return pemilik.flatMap((jurusanId, ke) =>
    titikUkur().map((titik) => ({
      ...titik,
      jurusanId,
      tempat: tempatUkur(jurusanId, titik),
      label: jurusanId === null ? labelTitik(titik) : `Jurusan ${ke + 1} ${labelTitik(titik)}`,
    })),
  );
}

/** "Jurusan 2 R (sebelum)", also for a photo of the mode that isn't shown. */
export function namaFoto(tempat: string, { jurusan }: IsianSeimbang): string {
  const semua = (['INDUK', 'JURUSAN'] as const).flatMap((modeUkur) => slotUkur({ modeUkur, jurusan }));
  return semua.find((slot) => slot.tempat === tempat)?.label ?? tempat;
}

/** The photo that gives the point while no substation is chosen. */
export function fotoRSebelum(isian: IsianSeimbang) {
  const jurusanId = isian.modeUkur === 'JURUSAN' ? (isian.jurusan[0]?.id ?? null) : null;
  return newPhotoAt(isian, tempatUkur(jurusanId, { fase: 'r', sisi: 'sebelum' }));
}

/** The patch that stores one typed reading. */
export function ubahNilai(jurusanId: string | null, { fase, sisi }: TitikUkur, teks: string) {
  const ganti = <Set extends PerSisi<NilaiUkur>>(set: Set): Set => ({ ...set, [sisi]: { ...set[sisi], [fase]: teks } });
  if (jurusanId !== null) return ubahJurusan<IsianJurusanSeimbang>(jurusanId, ganti);
  return ({ induk }: IsianSeimbang) => ({ induk: ganti(induk) });
}

/** The twelve columns of typed readings. */
export const kolomDariNilai = (nilai: PerSisi<NilaiUkur>) => keKolom(perSisi((sisi) => bacaNilai(nilai[sisi])));

export function susunJurusanSeimbangPayload(jurusan: readonly IsianJurusanSeimbang[]) {
  return jurusan.map((satu, ke) => ({
    id: satu.id,
    nomor: ke + 1,
    diseimbangkan: satu.diseimbangkan,
    ...kolomDariNilai(satu),
  }));
}

function khususTigaFasa(tempat: string): boolean {
  const fase = /(?:^|\|)([a-z]+)_[a-z]+$/.exec(tempat)?.[1];
  return KUNCI_TIGA_FASA.includes(fase as Fase);
}

/** A single-phase substation has no S, T and FF. Their rows are hidden, so what they held must not be sent unseen. */
export function sesuaikanFasa(isian: IsianSeimbang): Partial<IsianSeimbang> {
  if (!tepatSatuFasa(isian.garduSnapshot)) return {};
  const kosongkan = (set: PerSisi<NilaiUkur>) => perSisi((sisi) => tanpaTigaFasa(set[sisi]));
  return {
    induk: kosongkan(isian.induk),
    jurusan: isian.jurusan.map((satu) => ({ ...satu, ...kosongkan(satu) })),
    photos: tanpaFotoDi(isian.photos, khususTigaFasa),
  };
}

/** Whether a proposal would replace anything. */
export function jurusanAdaIsian(isian: IsianSeimbang): boolean {
  return isian.jurusan.some(({ id }) => jurusanTerisi(isian, id, MODEL_JURUSAN));
}

/** Puts the proposal's directions in place of the form's. Their photos have to be taken anew. */
export function terapkanUsulan(usulan: UsulanSeimbang, lama: IsianSeimbang): IsianSeimbang {
  const isian: IsianSeimbang = {
    ...lama,
    modeUkur: 'JURUSAN',
    jurusan: usulan.jurusan.map((sebelum) => ({ ...MODEL_JURUSAN.baru(), sebelum })),
    photos: tanpaFotoDi(lama.photos, (tempat) => lama.jurusan.some(({ id }) => tempat.startsWith(tempatFoto(id, '')))),
    usulan: null,
    usulanDipakai: usulan.label,
  };
  return { ...isian, ...sesuaikanFasa(isian) };
}

const nilaiTersimpan = (baris: BarisBacaan) => perSisi((sisi) => nilaiDari(sisiJurusan(baris, sisi)));

function fotoTersimpan(jurusanId: string | null, baris: PlainObject) {
  return titikUkur().flatMap((titik) => {
    const url = urlFotoSeimbang(baris, titik);
    return url === null ? [] : [[tempatUkur(jurusanId, titik), [storedPhoto(url, 0)]] as const];
  });
}

/** A row of the list, kept for use without a signal, has its materials inside the report. */
export function materialRekaman(rekaman: RekamanSeimbang) {
  const { laporan, materials }: Partial<RekamanSeimbang> = bungkus(rekaman);
  return materialDari(materials ?? laporan?.materials);
}

/** The values of a report that is edited. */
export function isianDariRekaman(rekaman: RekamanSeimbang): Partial<IsianSeimbang> | 'tidak-lengkap' {
  const { laporan } = bungkus(rekaman);
  if (jurusanBelumTermuat(laporan)) return 'tidak-lengkap';
  const modeUkur = laporan.mode === 'JURUSAN' ? 'JURUSAN' : 'INDUK';
  const jurusan = jurusanLaporan(laporan).map((baris) => ({ ...baris, id: baris.id || uuidv7() }));
  const photos = Object.fromEntries<readonly FormPhoto[]>([
    ...fotoTersimpan(null, laporan),
    ...jurusan.flatMap((baris) => fotoTersimpan(baris.id, baris)),
    ...JENIS_EVIDEN.map((jenis) => [jenis.group, alamatEviden(laporan, jenis).map(storedPhoto)] as const),
  ]);
  return {
    ...garduDariLaporan(laporan),
    ...(laporan.tanggal && { tanggal: laporan.tanggal }),
    keterangan: laporan.keterangan ?? '',
    modeUkur,
    modeAsli: modeUkur,
    // Per direction the report's own columns are totals, which nobody has measured at the busbar.
    induk: modeUkur === 'INDUK' ? nilaiTersimpan(laporan) : SISI_KOSONG,
    jurusan: jurusan.map((baris) => ({
      id: baris.id,
      diseimbangkan: baris.diseimbangkan === true,
      ...nilaiTersimpan(baris),
    })),
    materials: materialRekaman(rekaman),
    photos,
  };
}
