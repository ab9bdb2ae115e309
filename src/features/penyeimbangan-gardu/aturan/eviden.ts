import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';

/** The two kinds of evidence. A form keeps their photos under the name of their group. */
export const JENIS_EVIDEN = [
  { group: 'eviden_gardu', label: 'Eviden Gardu', kolom: 'fotoEvidenGardu' },
  { group: 'eviden_pekerjaan', label: 'Eviden Pekerjaan', kolom: 'fotoEvidenPekerjaan' },
] as const;
export type JenisEviden = (typeof JENIS_EVIDEN)[number];

const adaTeks = (nilai: unknown): nilai is string => typeof nilai === 'string' && nilai !== '';
const urai = (nilai: unknown) => (typeof nilai === 'string' ? parseJson(nilai) : nilai);

/** The stored addresses. Older records have a single one, or their list as JSON text, some of them encoded twice. */
export function alamatEviden(laporan: PlainObject, { kolom }: JenisEviden): string[] {
  const daftar = urai(urai(laporan[`${kolom}Urls`]));
  const alamat = Array.isArray(daftar) ? daftar.filter(adaTeks) : [];
  return alamat.length > 0 ? alamat : [laporan[`${kolom}Url`]].filter(adaTeks);
}

/** The hashes of the evidence that waits in the queue, by its file. Only the phone's own copy of a report has them. */
export function bacaHashEvidenLokal({ fotoEvidenAntrean }: PlainObject): Record<string, string> {
  const semua = isPlainObject(fotoEvidenAntrean) ? Object.entries(fotoEvidenAntrean) : [];
  return Object.fromEntries(semua.filter((entri): entri is [string, string] => adaTeks(entri[1])));
}
