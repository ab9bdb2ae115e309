import * as v from 'valibot';

import { DRAF_GARDU } from '@/features/gardu/form/isian';
import { draftOf, draftTitle } from '@/shared/form/draft-data';
import { MODE_PENGUKURAN } from '@/shared/schemas/pengukuran-gardu';
import { isPlainObject } from '@/shared/util/json';

import { FASE_KEYS, nilaiDariDraf } from '../aturan/fase';
import { FOTO_UKUR, WAKTU_UKUR, type IsianUkur } from './isian';
import { jurusanDariDraf } from './jurusan';
import { slotDariDraf, slotKeDraf } from './slot-foto';

/** Lists and the work queue read a draft by these names too. */
export const DRAF_UKUR = draftOf<IsianUkur>(({ kodeGardu, tanggal }) => draftTitle(kodeGardu, tanggal), {
  ...DRAF_GARDU,
  tanggal: v.string(),
  keterangan: v.string(),
  waktu: v.nullable(v.picklist(WAKTU_UKUR)),
  modeUkur: v.picklist(MODE_PENGUKURAN),
  modeAwal: 'left out',
  nilai: {
    // The texts are "rVal" and so on: under "r" a list would take them for a report's readings.
    write: (nilai) => Object.fromEntries(FASE_KEYS.map((fase) => [`${fase}Val`, nilai[fase]])),
    read: (data) => nilaiDariDraf((fase) => data[`${fase}Val`]),
  },
  jurusan: {
    write: (jurusanList) => ({ jurusanList }),
    read: ({ jurusanList }) =>
      jurusanDariDraf(jurusanList).map(({ id, nilai }) => ({
        id,
        nilai: nilaiDariDraf((fase) => isPlainObject(nilai) && nilai[fase]),
      })),
  },
  photos: {
    write: (_, isian) => slotKeDraf(FOTO_UKUR, isian),
    read: (data, { jurusan = [] }) => slotDariDraf(FOTO_UKUR, data, jurusan),
  },
});
