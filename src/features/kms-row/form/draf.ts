import * as v from 'valibot';

import { draftFields, draftTitle, type DraftShape } from '@/shared/form/draft-data';
import { STATUS_PADAM_KMS, TAHAP_KMS } from '@/shared/schemas/kms-row';
import type { PlainObject } from '@/shared/util/json';

import { adaSegmen, entriRuas, ruasDari, ruasKosong, susunRuasKirim } from '../ruas';
import { angkaKms, type IsianKms } from './isian';

const KOLOM = {
  ...v.entriesFromList(['tanggal', 'up3', 'ulp', 'catatan'], v.string()),
  tahap: v.picklist(TAHAP_KMS),
  statusPadam: v.picklist(STATUS_PADAM_KMS),
};

/** Drafts of earlier versions hold the kilometres of each segment, and open with their sum. */
function kmsDariDraft(data: PlainObject, kolom: 'rencanaKms' | 'realisasiKms'): string {
  const perRuas = entriRuas(data.ruas).flatMap((ruas) => angkaKms(ruas[kolom]) ?? []);
  const jumlah = perRuas.length > 0 ? Math.round(perRuas.reduce((a, b) => a + b) * 1000) / 1000 : '';
  return `${angkaKms(data[kolom]) ?? jumlah}`;
}

export const DRAF_KMS: DraftShape<IsianKms> = {
  title({ ruas, tanggal, tahap }) {
    const [pertama, ...lainnya] = ruas.filter(adaSegmen);
    if (!pertama) return draftTitle('', tanggal);
    const tambahan = lainnya.length > 0 ? ` +${lainnya.length} segmen` : '';
    return `${draftTitle(pertama.segmen.trim() + tambahan, tanggal)} · ${tahap}`;
  },
  // Lists read a draft like a report, so it names its first segment too.
  toDraft: (isian) => ({ ...isian, ruas: isian.ruas.map(ruasDari), ...ruasDari(susunRuasKirim(isian.ruas)[0] ?? {}) }),
  fromDraft(data) {
    const ruas = entriRuas(data.ruas);
    return {
      ...draftFields(KOLOM, data),
      ruas: (ruas.length > 0 ? ruas : [data]).map(ruasKosong),
      rencanaKms: kmsDariDraft(data, 'rencanaKms'),
      realisasiKms: kmsDariDraft(data, 'realisasiKms'),
    };
  },
};
