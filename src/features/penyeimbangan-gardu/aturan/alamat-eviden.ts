import { parseJson, type PlainObject } from '@/shared/util/json';

/** The two kinds of evidence. A form keeps their photos under the name of their group. */
export const JENIS_EVIDEN = [
  { group: 'eviden_gardu', label: 'Eviden Gardu', kolom: 'fotoEvidenGardu' },
  { group: 'eviden_pekerjaan', label: 'Eviden Pekerjaan', kolom: 'fotoEvidenPekerjaan' },
] as const;
export type JenisEviden = (typeof JENIS_EVIDEN)[number];

const adaTeks = (nilai: unknown): nilai is string => typeof nilai === 'string' && nilai !== '';
const urai = (nilai: unknown) => (typeof nilai === 'string' ? parseJson(nilai) : nilai);

/** Reads a list of texts. Older records have a single one, or their list as JSON text, some of them encoded twice. */
function readStrArr(laporan: PlainObject, kolomDaftar: string, kolomTunggal: string): string[] {
  const daftar = urai(urai(laporan[kolomDaftar]));
  const teks = Array.isArray(daftar) ? daftar.filter(adaTeks) : [];
  return teks.length > 0 ? teks : [laporan[kolomTunggal]].filter(adaTeks);
}

/** The stored addresses of one kind. */
export const alamatEviden = (laporan: PlainObject, { kolom }: JenisEviden): string[] =>
  readStrArr(laporan, `${kolom}Urls`, `${kolom}Url`);
