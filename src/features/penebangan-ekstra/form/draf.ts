import * as v from 'valibot';

import { KOLOM_DRAF_VEGETASI } from '@/components/laporan/form/isian-vegetasi';
import { draftFields, draftTitle, photosFromDraft, photosToDraft, type DraftShape } from '@/shared/form/draft-data';
import { photosAt } from '@/shared/form/photos';

import type { IsianTebang } from './isian';

const KOLOM = { ...KOLOM_DRAF_VEGETASI, ...v.entriesFromList(['eksekutor', 'pelaksana', 'diameter'], v.string()) };

const fotoDraf = (isian: IsianTebang, tempat: string) => photosToDraft(photosAt(isian, tempat))[0] ?? null;

export const DRAF_TEBANG: DraftShape<IsianTebang> = {
  title: ({ segmen, jenisPohon, tanggal }) => draftTitle(segmen.trim() || jenisPohon, tanggal),
  toDraft: (isian) => ({
    ...draftFields(KOLOM, { ...isian }),
    jumlahPohon: isian.jumlah,
    fotoSebelum: fotoDraf(isian, 'sebelum'),
    fotoSesudah: fotoDraf(isian, 'sesudah'),
    fotoBatang: fotoDraf(isian, 'batang'),
  }),
  fromDraft: (data) => ({
    ...draftFields(KOLOM, data),
    ...(typeof data.jumlahPohon === 'number' && { jumlah: data.jumlahPohon }),
    photos: {
      sebelum: photosFromDraft(data.fotoSebelum),
      sesudah: photosFromDraft(data.fotoSesudah),
      batang: photosFromDraft(data.fotoBatang),
    },
  }),
};
