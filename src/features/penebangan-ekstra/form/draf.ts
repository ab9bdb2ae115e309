import * as v from 'valibot';

import { DRAF_VEGETASI } from '@/components/laporan/form/isian-vegetasi';
import { draftOf, draftTitle, keptAs, photosKeptAs } from '@/shared/form/draft-data';

import type { IsianTebang } from './isian';

const FOTO = { sebelum: 'fotoSebelum', sesudah: 'fotoSesudah', batang: 'fotoBatang' };

export const DRAF_TEBANG = draftOf<IsianTebang>(
  ({ segmen, jenisPohon, tanggal }) => draftTitle(segmen.trim() || jenisPohon, tanggal),
  {
    ...DRAF_VEGETASI,
    ...v.entriesFromList(['eksekutor', 'pelaksana', 'diameter'], v.string()),
    jumlah: keptAs('jumlahPohon', v.number()),
    photos: photosKeptAs(FOTO, { slots: true }),
  },
);
