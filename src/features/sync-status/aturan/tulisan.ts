import { teksKomponenKoreksi } from '@/features/inspeksi-gardu/aturan/teks-koreksi';
import { newSentences } from '@/shared/form/edit-start';
import { changedBy, CORRECTION, seenBy, setsFields } from '@/shared/mutation-queue/isian';
import type { RefusedContent } from '@/shared/mutation-queue/queue/daftar';
import { fmtAngka, fmtDesimal } from '@/shared/util/angka';
import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';
import { objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';
import { gabungTeks } from '@/shared/util/teks';
import { same } from '@/shared/versi/bentrok';

/**
 * The fields in which officers write freely. A new record has many other texts of several words, such as its unit. The `note` of a
 * submission is the app's own.
 */
const ISIAN_BEBAS = ['deskripsi', 'keterangan', 'catatan', 'alasan', 'alasanKoreksi', 'rincianSebab'];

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
export const namaRekaman = (rekaman: unknown): string =>
  gabungTeks(' · ', [
    cari(rekaman, 'idLaporan') || cari(rekaman, 'idRequest'),
    cari(rekaman, 'kodeGardu') || cari(rekaman, 'segmen') || cari(rekaman, 'penyulang'),
  ]);

/** What an edit also names, but its author has never read. */
const BUKAN_ISIAN = /(^id|Ids?|Key|Source|Urls?|Hapus|Snapshot|urutan)$/;

/** "jumlahPohon" as "Jumlah pohon": the fields of a record are called as in its form. */
function labelIsian(nama: string): string {
  const kata = nama
    .replace(/^children\./, '')
    .replace(/^(item|material)s$/, '$1')
    .replace(/[A-Z]/g, (huruf) => ` ${huruf.toLowerCase()}`);
  return kata.charAt(0).toUpperCase() + kata.slice(1);
}

/** "NH fuse 2 bh", or of a measured direction "nomor 2 r 30 s 28". */
const tulisBaris = (baris: PlainObject): string =>
  gabungTeks(
    ' ',
    Object.entries(baris).map(([nama, nilai]) => {
      if (BUKAN_ISIAN.test(nama)) return null;
      if (typeof nilai !== 'number') return teksAtauNull(nilai);
      return nama === 'jumlah' ? fmtAngka(nilai) : `${nama} ${fmtAngka(nilai)}`;
    }),
  );

/** Writes what an edit makes of a field, and of a list of rows only those that its author has changed. Null for anything else. */
function tulisNilai(nilai: unknown, semula: unknown): string | null {
  if (typeof nilai === 'number') return fmtDesimal(nilai, 6);
  if (!Array.isArray(nilai)) return typeof nilai === 'string' || nilai === null ? nilai || '—' : null;
  const lama = Array.isArray(semula) ? semula : [];
  const baru = nilai.filter((satu) => !isPlainObject(satu) || !lama.some((baris) => same(baris, satu)));
  return baru.map((satu) => (isPlainObject(satu) ? tulisBaris(satu) : String(satu))).join(', ') || '—';
}

/** "Jumlah: 8": what an edit has changed, except the texts that its author wrote freely. */
function pilihanBaru(perubahan: RefusedContent): string[] {
  const semula = seenBy(perubahan) ?? {};
  return Object.entries(changedBy(perubahan)).flatMap(([nama, nilai]) => {
    if (perubahan.type === CORRECTION && nama === 'komponen') {
      return teksKomponenKoreksi(objekAtauKosong(parseJson(perubahan.payload)), semula);
    }
    const isBebas = ISIAN_BEBAS.includes(nama) && !!nilai;
    if (isBebas || BUKAN_ISIAN.test(nama) || same(nilai, semula[nama])) return [];
    const teks = tulisNilai(nilai, semula[nama]);
    return teks === null ? [] : `${labelIsian(nama)}: ${teks}`;
  });
}

/**
 * By what the author of a refused change knows it again: the name of its record, and what he wrote, a line for each sentence. The
 * screens of a record no longer show an edit that was refused. `salinan` is the phone's copy of the record, if there is one.
 */
export function tulisanPerubahan(perubahan: RefusedContent, salinan?: unknown): string {
  const isEdit = setsFields(perubahan.type);
  const pilihan = isEdit ? pilihanBaru(perubahan).join(' · ') : '';
  const kalimat = isEdit
    ? newSentences(changedBy(perubahan), JSON.stringify(seenBy(perubahan)))
    : teksBebas(parseJson(perubahan.payload));
  const kutipan = [...new Set(kalimat)].flatMap((satu) => (pilihan.includes(satu) ? [] : `“${satu}”`));
  const nama = perubahan.draft_title || namaRekaman(salinan ?? parseJson(perubahan.payload));
  return gabungTeks('\n', [nama, pilihan, ...kutipan]);
}
