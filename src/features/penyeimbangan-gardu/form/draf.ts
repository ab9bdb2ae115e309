import * as v from 'valibot';

import { DRAF_RINCIAN, materialDari } from '@/components/laporan/form/rincian/baris';
import { DRAF_GARDU } from '@/features/gardu/form/isian';
import { nilaiDariDraf } from '@/features/pengukuran-gardu/aturan/fase';
import { EDIT_JURUSAN, jurusanDariDraf, type Jurusan } from '@/features/pengukuran-gardu/form/jurusan';
import { slotDariDraf, slotKeDraf } from '@/features/pengukuran-gardu/form/slot-foto';
import { draftOf, draftTitle, photosKeptAs } from '@/shared/form/draft-data';
import type { EditShape } from '@/shared/form/edit-start';
import { MODE_PENGUKURAN } from '@/shared/schemas/pengukuran-gardu';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import { keKolom, kolomUkur, perSisi } from '../aturan/sisi';
import { FIELD_FOTO_FASA, type IsianJurusanSeimbang, type IsianSeimbang } from './isian';

function bacaJurusan(satu: Jurusan & PlainObject): IsianJurusanSeimbang {
  const nilai = (teks: unknown) => nilaiDariDraf((fase) => isPlainObject(teks) && teks[fase]);
  return {
    id: satu.id,
    diseimbangkan: satu.diseimbangkan === true,
    ...perSisi((sisi) => nilai(satu[sisi])),
    ...(isPlainObject(satu.usulan) && { usulan: nilai(satu.usulan) }),
  };
}

const EVIDEN = photosKeptAs({ eviden_gardu: 'evidenGarduNew', eviden_pekerjaan: 'evidenPekerjaanNew' });

export const DRAF_SEIMBANG = draftOf<IsianSeimbang>(({ kodeGardu, tanggal }) => draftTitle(kodeGardu, tanggal), {
  ...DRAF_GARDU,
  ...v.entriesFromList(['tanggal', 'eksekutor', 'pelaksana', 'keterangan'], v.string()),
  modeUkur: v.picklist(MODE_PENGUKURAN),
  modeAwal: 'left out',
  usulan: 'left out',
  usulanDipakai: v.nullable(v.string()),
  induk: {
    write: keKolom,
    read: (data) => perSisi((sisi) => nilaiDariDraf((fase) => data[kolomUkur(fase, sisi)])),
  },
  jurusan: {
    write: (jurusanList) => ({ jurusanList }),
    read: ({ jurusanList }) => jurusanDariDraf(jurusanList).map(bacaJurusan),
  },
  photos: {
    write: (photos, isian) => ({ ...slotKeDraf(FIELD_FOTO_FASA, isian), ...EVIDEN.write(photos) }),
    read: (data, { jurusan = [] }) => ({ ...slotDariDraf(FIELD_FOTO_FASA, data, jurusan), ...EVIDEN.read(data) }),
  },
  evidenAwal: 'left out',
  materials: {
    ...DRAF_RINCIAN.materials,
    read: ({ materials }) => materialDari(materials, { terlipat: false }),
  },
});

/** The evidence with which the form was opened is read anew. */
const tanpaEvidenAwal = ({ evidenAwal: _, ...isian }: IsianSeimbang) => isian;

export const EDIT_SEIMBANG: EditShape<IsianSeimbang> = {
  compared: (isian) => EDIT_JURUSAN.compared(tanpaEvidenAwal(isian)),
  kept: tanpaEvidenAwal,
};
