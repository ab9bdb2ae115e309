import * as v from 'valibot';

import { barisKeDraf, materialDari, pekerjaanDari } from '@/components/laporan/form/rincian/baris';
import { garduDariDraf, garduKeDraf } from '@/features/gardu/form/isian';
import { draftFields, draftTitle, photosFromDraft, photosToDraft, type DraftShape } from '@/shared/form/draft-data';
import { photosAt, type FormPhoto } from '@/shared/form/photos';
import { EVIDEN_GARDU_GROUPS } from '@/shared/foto/alamat';
import { isPlainObject } from '@/shared/util/json';
import { teksTerisi } from '@/shared/util/teks';

import type { Grup } from '../foto';
import { evidenBaru, tempatEviden } from './eviden';
import type { IsianPemeliharaan } from './isian';

const KOLOM = v.entriesFromList(['tanggal', 'eksekutor', 'pelaksana'], v.string());
const KOLOM_EVIDEN = v.entriesFromList(['jenis', 'keterangan'], v.string());

/** Lists find a draft's thumbnail by these names. */
const FOTO_GARDU = { sebelum: 'dokumentasiSebelum', sementara: 'dokumentasiSementara', sesudah: 'dokumentasiSesudah' };
const FOTO_EVIDEN = { sebelum: 'fotoSebelumUris', sementara: 'fotoSementaraUris', sesudah: 'fotoSesudahUris' };

export const DRAF_PEMELIHARAAN: DraftShape<IsianPemeliharaan> = {
  title: ({ kodeGardu, namaGardu, tanggal }) => draftTitle(kodeGardu.trim() || namaGardu, tanggal),

  toDraft(isian) {
    const foto = (nama: Record<Grup, string>, tempat: (grup: Grup) => string) =>
      Object.fromEntries(EVIDEN_GARDU_GROUPS.map((grup) => [nama[grup], photosToDraft(photosAt(isian, tempat(grup)))]));
    // The dashboard counts a draft by these too.
    const { penyulang = '', zona = '', segmen = '' } = isian.garduSnapshot ?? {};
    return {
      ...garduKeDraf(isian),
      penyulang,
      zona,
      segmen,
      ...draftFields(KOLOM, { ...isian }),
      keterangan: isian.catatan,
      items: barisKeDraf(isian.items),
      materials: barisKeDraf(isian.materials),
      eviden: isian.eviden.map(({ key, jenis, keterangan }) => ({
        id: key,
        jenis,
        keterangan,
        ...foto(FOTO_EVIDEN, (grup) => tempatEviden(key, grup)),
      })),
      ...foto(FOTO_GARDU, (grup) => grup),
    };
  },

  fromDraft(data) {
    const photos: Record<string, FormPhoto[]> = {};
    for (const grup of EVIDEN_GARDU_GROUPS) photos[grup] = photosFromDraft(data[FOTO_GARDU[grup]]);
    const eviden = [data.eviden]
      .flat()
      .filter(isPlainObject)
      .map((tersimpan) => {
        const baris = { ...evidenBaru(teksTerisi(tersimpan.id) ?? undefined), ...draftFields(KOLOM_EVIDEN, tersimpan) };
        for (const grup of EVIDEN_GARDU_GROUPS)
          photos[tempatEviden(baris.key, grup)] = photosFromDraft(tersimpan[FOTO_EVIDEN[grup]]);
        return baris;
      });
    return {
      ...garduDariDraf(data),
      ...draftFields(KOLOM, data),
      catatan: teksTerisi(data.keterangan) ?? '',
      items: pekerjaanDari(data.items),
      materials: materialDari(data.materials),
      eviden,
      photos,
    };
  },
};
