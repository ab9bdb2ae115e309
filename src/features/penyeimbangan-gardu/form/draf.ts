import * as v from 'valibot';

import { barisKeDraf, materialDari } from '@/components/laporan/form/rincian/baris';
import { garduDariDraf, garduKeDraf } from '@/features/gardu/form/isian';
import { nilaiDariDraf } from '@/features/pengukuran-gardu/aturan/fase';
import { EDIT_JURUSAN, jurusanDariDraf, type Jurusan } from '@/features/pengukuran-gardu/form/jurusan';
import { slotDariDraf, slotKeDraf } from '@/features/pengukuran-gardu/form/slot-foto';
import { draftFields, draftTitle, photosFromDraft, photosToDraft, type DraftShape } from '@/shared/form/draft-data';
import type { EditShape } from '@/shared/form/edit-start';
import { photosAt } from '@/shared/form/photos';
import { MODE_PENGUKURAN } from '@/shared/schemas/pengukuran-gardu';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import { keKolom, kolomUkur, perSisi } from '../aturan/sisi';
import { FIELD_FOTO_FASA, type IsianJurusanSeimbang, type IsianSeimbang } from './isian';

const KOLOM = {
  ...v.entriesFromList(['tanggal', 'eksekutor', 'pelaksana', 'keterangan'], v.string()),
  modeUkur: v.picklist(MODE_PENGUKURAN),
  usulanDipakai: v.nullable(v.string()),
};

function bacaJurusan(satu: Jurusan & PlainObject): IsianJurusanSeimbang {
  const nilai = (teks: unknown) => nilaiDariDraf((fase) => isPlainObject(teks) && teks[fase]);
  return {
    id: satu.id,
    diseimbangkan: satu.diseimbangkan === true,
    ...perSisi((sisi) => nilai(satu[sisi])),
    ...(isPlainObject(satu.usulan) && { usulan: nilai(satu.usulan) }),
  };
}

export const DRAF_SEIMBANG: DraftShape<IsianSeimbang> = {
  title: ({ kodeGardu, tanggal }) => draftTitle(kodeGardu, tanggal),
  toDraft: (isian) => ({
    ...garduKeDraf(isian),
    ...draftFields(KOLOM, { ...isian }),
    ...keKolom(isian.induk),
    jurusanList: isian.jurusan,
    ...slotKeDraf(FIELD_FOTO_FASA, isian),
    evidenGarduNew: photosToDraft(photosAt(isian, 'eviden_gardu')),
    evidenPekerjaanNew: photosToDraft(photosAt(isian, 'eviden_pekerjaan')),
    materials: barisKeDraf(isian.materials),
  }),
  fromDraft(data) {
    const jurusan = jurusanDariDraf(data.jurusanList).map(bacaJurusan);
    return {
      ...garduDariDraf(data),
      ...draftFields(KOLOM, data),
      induk: perSisi((sisi) => nilaiDariDraf((fase) => data[kolomUkur(fase, sisi)])),
      jurusan,
      materials: materialDari(data.materials, { terlipat: false }),
      photos: {
        ...slotDariDraf(FIELD_FOTO_FASA, data, jurusan),
        eviden_gardu: photosFromDraft(data.evidenGarduNew),
        eviden_pekerjaan: photosFromDraft(data.evidenPekerjaanNew),
      },
    };
  },
};

/** The evidence with which the form was opened is read anew. */
const tanpaEvidenAwal = ({ evidenAwal: _, ...isian }: IsianSeimbang) => isian;

export const EDIT_SEIMBANG: EditShape<IsianSeimbang> = {
  compared: (isian) => EDIT_JURUSAN.compared(tanpaEvidenAwal(isian)),
  kept: tanpaEvidenAwal,
};
