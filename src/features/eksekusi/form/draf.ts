import * as v from 'valibot';

import { KOLOM_DRAF_VEGETASI } from '@/components/laporan/form/isian-vegetasi';
import { draftTitle, draftFields, photosFromDraft, photosToDraft, type DraftShape } from '@/shared/form/draft-data';
import { photosAt } from '@/shared/form/photos';

import type { IsianEksekusi } from './isian';

const KOLOM = {
  ...KOLOM_DRAF_VEGETASI,
  eksekusi: v.string(),
  jumlah: v.number(),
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
