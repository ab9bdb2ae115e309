import * as v from 'valibot';

import { DRAF_VEGETASI } from '@/components/laporan/form/isian-vegetasi';
import { draftOf, draftTitle, keptAs, photosKeptAs } from '@/shared/form/draft-data';

import type { IsianEksekusi } from './isian';

export const DRAF_EKSEKUSI = draftOf<IsianEksekusi>(({ segmen, tanggal }) => draftTitle(segmen, tanggal), {
  ...DRAF_VEGETASI,
  subUlp: { ...keptAs('subUlp', v.string()), write: (subUlp) => ({ subUlp: subUlp || undefined }) },
  eksekusi: v.string(),
  jumlah: v.number(),
  photos: photosKeptAs({ sebelum: 'fotoSebelum', sesudah: 'fotoSesudah' }, { slots: true }),
  temuanId: v.pipe(v.string(), v.nonEmpty()),
});
