import { wholeDraft } from '@/shared/form/draft-data';

import { isianBaru } from './isian';

export const DRAF_GANGGUAN = wholeDraft(isianBaru(0), {
  title: () => '',
  lasting: ({ dimuat: _dimuat, ocrStatus: _ocrStatus, ...isian }) => isian,
});
