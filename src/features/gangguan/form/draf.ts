import { wholeDraft } from '@/shared/form/draft-data';
import type { EditShape } from '@/shared/form/edit-start';
import type { PlainObject } from '@/shared/util/json';

import { isianBaru, type IsianGangguan } from './isian';

export const DRAF_GANGGUAN = wholeDraft(isianBaru(0), {
  title: () => '',
  lasting: ({ dimuat: _dimuat, ocrStatus: _ocrStatus, ...isian }) => isian,
});

/** Names an unfinished outage, once its feeder is known. */
export function pokokDraf(data: PlainObject): string | null {
  const { penyulang } = DRAF_GANGGUAN.fromDraft(data);
  return penyulang ? `Isian gangguan penyulang ${penyulang}` : null;
}

/** What the form notes of its record changes when that is delivered. Only a refused one is sent anew as a whole. */
export const EDIT_GANGGUAN: EditShape<IsianGangguan> = {
  compared: ({ dimuat, ...isian }) => ({ ...isian, ditolak: dimuat?.ditolak }),
};
