import { newSentences } from '@/shared/form/edit-start';
import { same } from '@/shared/mutation-queue/bentrok';
import { changedBy, seenBy, setsFields } from '@/shared/mutation-queue/isian';
import type { RefusedContent } from '@/shared/mutation-queue/queue/daftar';
import { fmtDesimal } from '@/shared/util/angka';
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

/** Fields for which their author has no words. */
const BUKAN_ISIAN = /(Id|Ids|Key|Source|Urls?|Hapus|Snapshot)$/;

/** "jumlahPohon" as "Jumlah pohon": the fields of a record have the names that its form shows. */
function labelIsian(nama: string): string {
  const kata = nama.replace(/[A-Z]/g, (huruf) => ` ${huruf.toLowerCase()}`);
  return kata.charAt(0).toUpperCase() + kata.slice(1);
}

function tulisNilai(nilai: unknown): string | null {
  if (typeof nilai === 'number') return fmtDesimal(nilai, 6);
  if (Array.isArray(nilai)) return nilai.every((satu) => typeof satu === 'string') ? nilai.join(', ') || '—' : null;
  return typeof nilai === 'string' || nilai === null ? nilai || '—' : null;
}

/** "Jumlah: 8": the numbers and the choices that an edit has changed. */
function pilihanBaru(perubahan: RefusedContent, kalimat: readonly string[]): string[] {
  const semula = seenBy(perubahan);
  return Object.entries(changedBy(perubahan)).flatMap(([nama, nilai]) => {
    const teks = BUKAN_ISIAN.test(nama) || same(nilai, semula?.[nama]) ? null : tulisNilai(nilai);
    return teks === null || kalimat.includes(teks.trim()) ? [] : `${labelIsian(nama)}: ${teks}`;
  });
}

/**
 * By what the author of a refused change knows it again: the name of its record, and what he wrote, a line for each sentence. The
 * screens of a record no longer show an edit that was refused. `salinan` is the phone's copy of the record, if there is one.
 */
export function tulisanPerubahan(perubahan: RefusedContent, salinan?: unknown): string {
  const isEdit = setsFields(perubahan.type);
  const kalimat = isEdit
    ? newSentences(changedBy(perubahan), JSON.stringify(seenBy(perubahan)))
    : teksBebas(parseJson(perubahan.payload));
  const kutipan = [...new Set(kalimat)].map((satu) => `“${satu}”`);
  const nama = perubahan.draft_title || namaRekaman(salinan ?? parseJson(perubahan.payload));
  return gabungTeks('\n', [nama, isEdit && pilihanBaru(perubahan, kalimat).join(' · '), ...kutipan]);
}
