import * as v from 'valibot';

import { DRAF_RINCIAN } from '@/components/laporan/form/rincian/baris';
import { DRAF_GARDU } from '@/features/gardu/form/isian';
import { draftFields, draftOf, draftTitle, keptAs, photosKeptAs } from '@/shared/form/draft-data';
import type { Photos } from '@/shared/form/photos';
import { objekBebas } from '@/shared/schemas/dasar';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { teksTerisi } from '@/shared/util/teks';

import { evidenBaru, tempatEviden } from './eviden';
import type { IsianPemeliharaan } from './isian';

const KOLOM_EVIDEN = v.entriesFromList(['jenis', 'keterangan'], v.string());

/** Lists find a draft's thumbnail by these names. */
const FOTO_GARDU = photosKeptAs({
  sebelum: 'dokumentasiSebelum',
  sementara: 'dokumentasiSementara',
  sesudah: 'dokumentasiSesudah',
});
const fotoEviden = (key: string) =>
  photosKeptAs({
    [tempatEviden(key, 'sebelum')]: 'fotoSebelumUris',
    [tempatEviden(key, 'sementara')]: 'fotoSementaraUris',
    [tempatEviden(key, 'sesudah')]: 'fotoSesudahUris',
  });

const barisEviden = (data: PlainObject) => [data.eviden].flat().filter(isPlainObject);

export const DRAF_PEMELIHARAAN = draftOf<IsianPemeliharaan>(
  ({ kodeGardu, namaGardu, tanggal }) => draftTitle(kodeGardu.trim() || namaGardu, tanggal),
  {
    ...DRAF_GARDU,
    garduSnapshot: {
      ...keptAs('garduSnapshot', v.nullable(objekBebas)),
      write(garduSnapshot) {
        // The dashboard counts a draft by these too.
        const { penyulang = '', zona = '', segmen = '' } = garduSnapshot ?? {};
        return { garduSnapshot, penyulang, zona, segmen };
      },
    },
    ...v.entriesFromList(['tanggal', 'eksekutor', 'pelaksana'], v.string()),
    catatan: keptAs('keterangan', v.string()),
    ...DRAF_RINCIAN,
    eviden: {
      write: (eviden, { photos }) => ({
        eviden: eviden.map(({ key, jenis, keterangan }) => ({
          id: key,
          jenis,
          keterangan,
          ...fotoEviden(key).write(photos),
        })),
      }),
      read: (data) =>
        barisEviden(data).map((baris) => ({
          ...evidenBaru(teksTerisi(baris.id) ?? undefined),
          ...draftFields(KOLOM_EVIDEN, baris),
        })),
    },
    photos: {
      write: FOTO_GARDU.write,
      read: (data, { eviden = [] }) =>
        Object.assign(
          FOTO_GARDU.read(data),
          ...barisEviden(data).map((baris, ke) => fotoEviden(eviden[ke]!.key).read(baris)),
        ) as Photos,
    },
  },
);
