import { newSentences } from '@/shared/form/edit-start';
import { changedBy, seenBy, setsFields } from '@/shared/mutation-queue/isian';
import type { RefusedContent } from '@/shared/mutation-queue/queue/daftar';
import { parseJson } from '@/shared/util/json';

/** The fields in which officers write freely. A new record has many other texts of several words, such as its unit. */
const ISIAN_BEBAS = ['deskripsi', 'keterangan', 'catatan', 'alasan', 'alasanKoreksi', 'rincianSebab', 'note'];

function teksBebas(isi: unknown): string[] {
  if (typeof isi !== 'object' || isi === null) return [];
  return Object.entries(isi).flatMap(([nama, nilai]) => {
    if (typeof nilai !== 'string') return teksBebas(nilai);
    return ISIAN_BEBAS.includes(nama) && nilai.trim() ? nilai.trim() : [];
  });
}

/**
 * By what the author of a refused change knows it again: the name of its draft, and the sentences that he wrote, a line for each.
 * The screens of a record no longer show an edit that was refused.
 */
export function tulisanPerubahan(perubahan: RefusedContent): string {
  const kalimat = setsFields(perubahan.type)
    ? newSentences(changedBy(perubahan), JSON.stringify(seenBy(perubahan)))
    : teksBebas(parseJson(perubahan.payload));
  const kutipan = [...new Set(kalimat)].map((satu) => `“${satu}”`);
  return [perubahan.draft_title, ...kutipan].filter(Boolean).join('\n');
}
