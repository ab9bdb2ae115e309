import * as v from 'valibot';

import { garduDariDraf, garduKeDraf } from '@/features/gardu/form/isian';
import { draftFields, draftTitle, photosFromDraft, photosToDraft, type DraftShape } from '@/shared/form/draft-data';
import { photosAt } from '@/shared/form/photos';
import { MODE_PENGUKURAN } from '@/shared/schemas/pengukuran-gardu';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import { FASE_KEYS, perFase } from '../aturan/fase';
import { SLOT_INDUK, slotJurusan, WAKTU_UKUR, type IsianJurusan, type IsianUkur, type SlotUkur } from './isian';

/** Lists and the work queue read a draft by these names too. */
const KOLOM = {
  tanggal: v.string(),
  keterangan: v.string(),
  waktu: v.nullable(v.picklist(WAKTU_UKUR)),
  modeUkur: v.picklist(MODE_PENGUKURAN),
};

const teks = (nilai: unknown) => (typeof nilai === 'string' ? nilai : '');
const objek = (nilai: unknown) => (isPlainObject(nilai) ? nilai : {});

function fotoKeDraf(isian: IsianUkur, slots: readonly SlotUkur[]): PlainObject {
  return Object.fromEntries(
    slots.flatMap(({ tempat }) => photosToDraft(photosAt(isian, tempat)).map((foto) => [tempat, foto])),
  );
}

function fotoDariDraf(tersimpan: unknown, slots: readonly SlotUkur[]) {
  return Object.fromEntries(slots.map(({ tempat }) => [tempat, photosFromDraft(objek(tersimpan)[tempat])]));
}

function jurusanDariDraf(daftar: unknown): IsianJurusan[] {
  return (Array.isArray(daftar) ? daftar : [])
    .map(objek)
    .map(({ id, nilai }) => ({ id: teks(id), nilai: perFase((fase) => teks(objek(nilai)[fase])) }))
    .filter(({ id }) => id !== '');
}

/** The busbar's texts are "rVal" and so on: under "r" a list would take them for a report's readings. */
export const DRAF_UKUR: DraftShape<IsianUkur> = {
  title: ({ kodeGardu, tanggal }) => draftTitle(kodeGardu, tanggal),
  toDraft: (isian) => ({
    ...garduKeDraf(isian),
    ...draftFields(KOLOM, { ...isian }),
    ...Object.fromEntries(FASE_KEYS.map((fase) => [`${fase}Val`, isian.nilai[fase]])),
    fotoSlots: fotoKeDraf(isian, SLOT_INDUK),
    jurusanList: isian.jurusan,
    fotoJurusan: fotoKeDraf(isian, slotJurusan(isian)),
  }),
  fromDraft(data) {
    const jurusan = jurusanDariDraf(data.jurusanList);
    return {
      ...garduDariDraf(data),
      ...draftFields(KOLOM, data),
      nilai: perFase((fase) => teks(data[`${fase}Val`])),
      jurusan,
      photos: {
        ...fotoDariDraf(data.fotoSlots, SLOT_INDUK),
        ...fotoDariDraf(data.fotoJurusan, slotJurusan({ jurusan })),
      },
    };
  },
};
