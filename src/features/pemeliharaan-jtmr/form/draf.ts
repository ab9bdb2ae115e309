import * as v from 'valibot';

import { SUMBER_KOORDINAT } from '@/components/form/titik/aturan';
import { barisKeDraf, materialDari, pekerjaanDari } from '@/components/laporan/form/rincian/baris';
import { TINGKAT } from '@/components/laporan/form/wilayah';
import { draftFields, draftTitle, photosFromDraft, photosToDraft, type DraftShape } from '@/shared/form/draft-data';
import { photosAt } from '@/shared/form/photos';
import { teksTerisi } from '@/shared/util/teks';

import type { IsianJtmr } from './isian';

/** Lists and the work queue read a draft by these names too. */
const KOLOM = {
  ...v.entriesFromList(['tanggal', 'eksekutor', 'pelaksana', ...TINGKAT, 'latitude', 'longitude'], v.string()),
  koordinatSource: v.picklist(SUMBER_KOORDINAT),
  temuanId: v.pipe(v.string(), v.nonEmpty()),
};
const FOTO = Object.entries({
  sebelum: 'fotoSebelum',
  sesudah: 'fotoSesudah',
  sementara: 'fotoSementara',
  tambahan: 'fotoTambahan',
});

const fotoKeDraf = (isian: IsianJtmr, grup: string) =>
  photosToDraft(photosAt(isian, grup)).map((foto) => ({ ...foto, label: grup.toUpperCase() }));

export const DRAF_JTMR: DraftShape<IsianJtmr> = {
  title: ({ segmen, tanggal }) => draftTitle(segmen, tanggal),
  toDraft: (isian) => ({
    ...draftFields(KOLOM, { ...isian }),
    keterangan: isian.catatan,
    items: barisKeDraf(isian.items),
    materials: barisKeDraf(isian.materials),
    ...Object.fromEntries(FOTO.map(([grup, nama]) => [nama, fotoKeDraf(isian, grup)])),
    temuanId: isian.temuanId,
  }),
  fromDraft: (data) => ({
    ...draftFields(KOLOM, data),
    catatan: teksTerisi(data.keterangan) ?? '',
    items: pekerjaanDari(data.items),
    materials: materialDari(data.materials),
    photos: Object.fromEntries(FOTO.map(([grup, nama]) => [grup, photosFromDraft(data[nama])])),
  }),
};
