import { wholeDraft } from '@/shared/form/draft-data';

import { sudahTersimpan } from '../kirim';
import { TAMBAH_KOSONG } from './isian';

export const DRAF_TIANG = wholeDraft(TAMBAH_KOSONG, {
  title: () => '',
  lasting: ({ ocrStatus: _ocrStatus, ...isian }) => isian,
  hasArrived: sudahTersimpan,
});
