import * as v from 'valibot';

import { garduDariDraf, garduKeDraf } from '@/features/gardu/form/isian';
import { draftFields, draftTitle, type DraftShape } from '@/shared/form/draft-data';
import { MODE_PENGUKURAN } from '@/shared/schemas/pengukuran-gardu';
import { isPlainObject } from '@/shared/util/json';

import { FASE_KEYS, nilaiDariDraf } from '../aturan/fase';
import { FOTO_UKUR, WAKTU_UKUR, type IsianUkur } from './isian';
import { jurusanDariDraf } from './jurusan';
import { slotDariDraf, slotKeDraf } from './slot-foto';

/** Lists and the work queue read a draft by these names too. */
const KOLOM = {
  tanggal: v.string(),
  keterangan: v.string(),
  waktu: v.nullable(v.picklist(WAKTU_UKUR)),
  modeUkur: v.picklist(MODE_PENGUKURAN),
};

/** The busbar's texts are "rVal" and so on: under "r" a list would take them for a report's readings. */
export const DRAF_UKUR: DraftShape<IsianUkur> = {
  title: ({ kodeGardu, tanggal }) => draftTitle(kodeGardu, tanggal),
  toDraft: (isian) => ({
    ...garduKeDraf(isian),
    ...draftFields(KOLOM, { ...isian }),
    ...Object.fromEntries(FASE_KEYS.map((fase) => [`${fase}Val`, isian.nilai[fase]])),
    jurusanList: isian.jurusan,
    ...slotKeDraf(FOTO_UKUR, isian),
  }),
  fromDraft(data) {
    const jurusan = jurusanDariDraf(data.jurusanList).map(({ id, nilai }) => ({
      id,
      nilai: nilaiDariDraf((fase) => isPlainObject(nilai) && nilai[fase]),
    }));
    return {
      ...garduDariDraf(data),
      ...draftFields(KOLOM, data),
      nilai: nilaiDariDraf((fase) => data[`${fase}Val`]),
      jurusan,
      photos: slotDariDraf(FOTO_UKUR, data, jurusan),
    };
  },
};
