import { newSentences } from '@/shared/form/edit-start';
import { changedBy, seenBy, setsFields } from '@/shared/mutation-queue/isian';
import type { RefusedContent } from '@/shared/mutation-queue/queue/daftar';
import { isPlainObject, parseJson } from '@/shared/util/json';
import { teksAtauNull } from '@/shared/util/nilai';
import { gabungTeks } from '@/shared/util/teks';

/** The fields in which officers write freely. A new record has many other texts of several words, such as its unit. */
const ISIAN_BEBAS = ['deskripsi', 'keterangan', 'catatan', 'alasan', 'alasanKoreksi', 'rincianSebab', 'note'];

function teksBebas(isi: unknown): string[] {
  if (typeof isi !== 'object' || isi === null) return [];
  return Object.entries(isi).flatMap(([nama, nilai]) => {
    if (typeof nilai !== 'string') return teksBebas(nilai);
    return ISIAN_BEBAS.includes(nama) && nilai.trim() ? nilai.trim() : [];
  });
}

/** The first text under this name, also in what the record holds. */
function cari(isi: unknown, nama: string): string {
  if (!isPlainObject(isi)) return '';
  return (
    teksAtauNull(isi[nama])?.trim() || Object.values(isi).reduce<string>((ada, satu) => ada || cari(satu, nama), '')
  );
}

/** "ROW-2026-0012 · S12": the number of a record, and where it is. */
const namaRekaman = (rekaman: unknown): string =>
  gabungTeks(' · ', [
    cari(rekaman, 'idLaporan') || cari(rekaman, 'idRequest'),
    cari(rekaman, 'kodeGardu') || cari(rekaman, 'segmen') || cari(rekaman, 'penyulang'),
  ]);

/**
 * By what the author of a refused change knows it again: the name of its record, and the sentences that he wrote, a line for each.
 * The screens of a record no longer show an edit that was refused. `salinan` is the phone's copy of the record, if there is one.
 */
export function tulisanPerubahan(perubahan: RefusedContent, salinan?: unknown): string {
  const kalimat = setsFields(perubahan.type)
    ? newSentences(changedBy(perubahan), JSON.stringify(seenBy(perubahan)))
    : teksBebas(parseJson(perubahan.payload));
  const kutipan = [...new Set(kalimat)].map((satu) => `“${satu}”`);
  const nama = perubahan.draft_title || namaRekaman(salinan ?? parseJson(perubahan.payload));
  return gabungTeks('\n', [nama, ...kutipan]);
}
