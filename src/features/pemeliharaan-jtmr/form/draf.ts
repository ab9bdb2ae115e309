import * as v from 'valibot';

import { SUMBER_KOORDINAT } from '@/components/form/titik/aturan';
import { DRAF_RINCIAN } from '@/components/laporan/form/rincian/baris';
import { TINGKAT } from '@/components/laporan/form/wilayah';
import { draftOf, draftTitle, keptAs, photosFromDraft, photosToDraft } from '@/shared/form/draft-data';
import { photosAt } from '@/shared/form/photos';

import type { IsianJtmr } from './isian';

const FOTO = Object.entries({
  sebelum: 'fotoSebelum',
  sesudah: 'fotoSesudah',
  sementara: 'fotoSementara',
  tambahan: 'fotoTambahan',
});

const fotoKeDraf = (isian: IsianJtmr, grup: string) =>
  photosToDraft(photosAt(isian, grup)).map((foto) => ({ ...foto, label: grup.toUpperCase() }));

/** Lists and the work queue read a draft by these names too. */
export const DRAF_JTMR = draftOf<IsianJtmr>(({ segmen, tanggal }) => draftTitle(segmen, tanggal), {
  ...v.entriesFromList(['tanggal', 'eksekutor', 'pelaksana', ...TINGKAT, 'latitude', 'longitude'], v.string()),
  koordinatSource: v.picklist(SUMBER_KOORDINAT),
  ocrStatus: 'left out',
  ocrTerakhir: 'left out',
  subUlp: 'left out',
  catatan: keptAs('keterangan', v.string()),
  ...DRAF_RINCIAN,
  photos: {
    write: (_, isian) => Object.fromEntries(FOTO.map(([grup, nama]) => [nama, fotoKeDraf(isian, grup)])),
    read: (data) => Object.fromEntries(FOTO.map(([grup, nama]) => [grup, photosFromDraft(data[nama])])),
  },
  temuanId: v.pipe(v.string(), v.nonEmpty()),
});
