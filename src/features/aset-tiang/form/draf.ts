import { wholeDraft } from '@/shared/form/draft-data';

import { TAMBAH_KOSONG } from './isian';

export const DRAF_TIANG = wholeDraft(TAMBAH_KOSONG, {
  title: () => '',
  lasting: ({ ocrStatus: _ocrStatus, ...isian }) => isian,
});
