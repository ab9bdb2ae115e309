import * as v from 'valibot';

import { barisKeDraf, materialDari } from '@/components/laporan/form/rincian/baris';
import { garduDariDraf, garduKeDraf } from '@/features/gardu/form/isian';
import { perFase } from '@/features/pengukuran-gardu/aturan/fase';
import { draftFields, draftTitle, photosFromDraft, photosToDraft, type DraftShape } from '@/shared/form/draft-data';
import { photosAt } from '@/shared/form/photos';
import { MODE_PENGUKURAN, type ModePengukuran } from '@/shared/schemas/pengukuran-gardu';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import { keKolom, kolomUkur, perSisi } from '../aturan/sisi';
import { slotUkur, type IsianJurusanSeimbang, type IsianSeimbang } from './isian';

const KOLOM = {
  ...v.entriesFromList(['tanggal', 'eksekutor', 'pelaksana', 'keterangan'], v.string()),
  modeUkur: v.picklist(MODE_PENGUKURAN),
  usulanDipakai: v.nullable(v.string()),
};

const teks = (nilai: unknown) => (typeof nilai === 'string' ? nilai : '');
const objek = (nilai: unknown) => (isPlainObject(nilai) ? nilai : {});

function slotKeDraf(isian: IsianSeimbang, modeUkur: ModePengukuran): PlainObject {
  const terisi = slotUkur({ modeUkur, jurusan: isian.jurusan }).flatMap(({ tempat }) =>
    photosToDraft(photosAt(isian, tempat)).map((foto) => [tempat, foto] as const),
  );
  return Object.fromEntries(terisi);
}

function jurusanDariDraf(daftar: unknown): IsianJurusanSeimbang[] {
  return (Array.isArray(daftar) ? daftar.map(objek) : [])
    .filter(({ id }) => teks(id))
    .map((satu) => ({
      id: teks(satu.id),
      diseimbangkan: satu.diseimbangkan === true,
      ...perSisi((sisi) => perFase((fase) => teks(objek(satu[sisi])[fase]))),
    }));
}

export const DRAF_SEIMBANG: DraftShape<IsianSeimbang> = {
  title: ({ kodeGardu, tanggal }) => draftTitle(kodeGardu, tanggal),
  toDraft: (isian) => ({
    ...garduKeDraf(isian),
    ...draftFields(KOLOM, { ...isian }),
    ...keKolom(isian.induk),
    fotoSlots: slotKeDraf(isian, 'INDUK'),
    jurusanList: isian.jurusan,
    fotoJurusan: slotKeDraf(isian, 'JURUSAN'),
    evidenGarduNew: photosToDraft(photosAt(isian, 'eviden_gardu')),
    evidenPekerjaanNew: photosToDraft(photosAt(isian, 'eviden_pekerjaan')),
    materials: barisKeDraf(isian.materials),
  }),
  fromDraft(data) {
    const foto = Object.entries({
      ...objek(data.fotoSlots),
      ...objek(data.fotoJurusan),
      eviden_gardu: data.evidenGarduNew,
      eviden_pekerjaan: data.evidenPekerjaanNew,
    });
    return {
      ...garduDariDraf(data),
      ...draftFields(KOLOM, data),
      induk: perSisi((sisi) => perFase((fase) => teks(data[kolomUkur(fase, sisi)]))),
      jurusan: jurusanDariDraf(data.jurusanList),
      materials: materialDari(data.materials, { terlipat: false }),
      photos: Object.fromEntries(foto.map(([tempat, isi]) => [tempat, photosFromDraft(isi)])),
    };
  },
};
