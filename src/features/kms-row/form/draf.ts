import * as v from 'valibot';

import { draftOf, draftTitle } from '@/shared/form/draft-data';
import { STATUS_PADAM_KMS, TAHAP_KMS } from '@/shared/schemas/kms-row';
import type { PlainObject } from '@/shared/util/json';

import { adaSegmen, entriRuas, ruasDari, ruasFormDariDraft, ruasUntukDraft, susunRuasKirim } from '../ruas';
import { angkaKms, type IsianKms } from './isian';

/** Drafts of earlier versions hold the kilometres of each segment, and open with their sum. */
function kmsDariDraft(data: PlainObject, kolom: 'rencanaKms' | 'realisasiKms'): string {
  const perRuas = entriRuas(data.ruas).flatMap((ruas) => angkaKms(ruas[kolom]) ?? []);
  const jumlah = perRuas.length > 0 ? Math.round(perRuas.reduce((a, b) => a + b) * 1000) / 1000 : '';
  return `${angkaKms(data[kolom]) ?? jumlah}`;
}

function judul({ ruas, tanggal, tahap }: IsianKms): string {
  const [pertama, ...lainnya] = ruas.filter(adaSegmen);
  if (!pertama) return draftTitle('', tanggal);
  const tambahan = lainnya.length > 0 ? ` +${lainnya.length} segmen` : '';
  return `${draftTitle(pertama.segmen.trim() + tambahan, tanggal)} · ${tahap}`;
}

export const DRAF_KMS = draftOf<IsianKms>(judul, {
  ...v.entriesFromList(['tanggal', 'up3', 'ulp', 'catatan'], v.string()),
  tahap: v.picklist(TAHAP_KMS),
  statusPadam: v.picklist(STATUS_PADAM_KMS),
  ruas: {
    // Lists read a draft like a report, so it names its first segment too.
    write: (ruas) => ({ ruas: ruasUntukDraft(ruas), ...ruasDari(susunRuasKirim(ruas)[0] ?? {}) }),
    read: ruasFormDariDraft,
  },
  rencanaKms: { write: (rencanaKms) => ({ rencanaKms }), read: (data) => kmsDariDraft(data, 'rencanaKms') },
  realisasiKms: { write: (realisasiKms) => ({ realisasiKms }), read: (data) => kmsDariDraft(data, 'realisasiKms') },
});
