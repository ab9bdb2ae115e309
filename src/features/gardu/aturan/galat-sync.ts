import { isPlainObject, parseJson } from '@/shared/util/json';

const PANJANG_MAKS = 200;

/** Reads the message of an answer that didn't fit its schema: it is the list of the faults, as JSON. */
function galatFormat(json: string): string {
  const isi = parseJson(json);
  const daftar: unknown[] = Array.isArray(isi) ? isi : [isi];
  const [pertama] = daftar;
  if (!isPlainObject(pertama) || !pertama.message) return 'Format data server tidak sesuai. Hubungi admin.';
  const jumlah = daftar.length > 1 ? ` (${daftar.length} kolom)` : '';
  return `Format data tidak sesuai${jumlah}. Hubungi admin — server mungkin butuh update.`;
}

/** What an officer is told when the register could not be downloaded. */
export function friendlySyncError(message: string): string {
  const teks = message.trim();
  if (/^[[{]/.test(teks)) return galatFormat(teks);
  if (/network|koneksi/i.test(teks)) return 'Koneksi bermasalah. Cek internet Anda.';
  if (/forbidden|unauthorized/i.test(teks)) return 'Sesi berakhir atau tidak berwenang. Silakan login ulang.';
  return teks.length > PANJANG_MAKS ? `${teks.slice(0, PANJANG_MAKS - 3)}…` : teks;
}
