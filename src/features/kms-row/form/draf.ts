import * as v from 'valibot';

import { draftFields, draftTitle, type DraftShape } from '@/shared/form/draft-data';
import { STATUS_PADAM_KMS, TAHAP_KMS } from '@/shared/schemas/kms-row';
import type { PlainObject } from '@/shared/util/json';

import { adaSegmen, entriRuas, ruasDari, ruasFormDariDraft, ruasUntukDraft, susunRuasKirim } from '../ruas';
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
  toDraft: (isian) => ({
    ...isian,
    ruas: ruasUntukDraft(isian.ruas),
    ...ruasDari(susunRuasKirim(isian.ruas)[0] ?? {}),
  }),
  fromDraft: (data) => ({
    ...draftFields(KOLOM, data),
    ruas: ruasFormDariDraft(data),
    rencanaKms: kmsDariDraft(data, 'rencanaKms'),
    realisasiKms: kmsDariDraft(data, 'realisasiKms'),
  }),
};
