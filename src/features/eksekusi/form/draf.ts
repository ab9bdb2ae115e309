import * as v from 'valibot';

import { SUMBER_KOORDINAT } from '@/components/form/titik/aturan';
import { draftTitle, draftFields, photosFromDraft, photosToDraft, type DraftShape } from '@/shared/form/draft-data';
import { photosAt } from '@/shared/form/photos';

import type { IsianEksekusi } from './isian';

/** Lists and the work queue read a draft by these names too. */
const KOLOM = {
  ...v.entriesFromList(['tanggal', 'statusPadam', 'up3', 'ulp', 'subUlp', 'penyulang', 'zona', 'segmen'], v.string()),
  ...v.entriesFromList(['latitude', 'longitude', 'eksekusi', 'jenisPohon', 'catatan'], v.string()),
  koordinatSource: v.picklist(SUMBER_KOORDINAT),
  jumlah: v.number(),
  kondisi: v.array(v.string()),
  temuanId: v.pipe(v.string(), v.nonEmpty()),
};

export const DRAF_EKSEKUSI: DraftShape<IsianEksekusi> = {
  title: ({ segmen, tanggal }) => draftTitle(segmen, tanggal),
  toDraft: (isian) => ({
    ...draftFields(KOLOM, { ...isian }),
    subUlp: isian.subUlp || undefined,
    fotoSebelum: photosToDraft(photosAt(isian, 'sebelum'))[0] ?? null,
    fotoSesudah: photosToDraft(photosAt(isian, 'sesudah'))[0] ?? null,
    temuanId: isian.temuanId,
  }),
  fromDraft: (data) => ({
    ...draftFields(KOLOM, data),
    photos: { sebelum: photosFromDraft(data.fotoSebelum), sesudah: photosFromDraft(data.fotoSesudah) },
  }),
};
