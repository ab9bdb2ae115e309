import { isPlainObject, type PlainObject } from '@/shared/util/json';

/** The eight reports of field work. */
export const REPORT_KINDS: ReadonlySet<string> = new Set([
  'eksekusi_row',
  'eksekusi_p0',
  'kms_row',
  'penebangan_ekstra',
  'pemeliharaan_jtmr',
  'pemeliharaan_gardu',
  'penyeimbangan_gardu',
  'pengukuran_gardu',
]);

/** An id as one step of a path on the server. It may come from a link, and must not lead to another path. */
export function pathSegment(resourceId: string): string {
  // Such a step changes the path however it is written, and the session's token goes along.
  if (resourceId === '.' || resourceId === '..') throw new Error(`Id data tidak sah: ${resourceId}`);
  return encodeURIComponent(resourceId);
}

/** The server path of a record. */
export function endpointForKind(kind: string, resourceId: string): string {
  const name = REPORT_KINDS.has(kind) ? `laporan_${kind}` : kind;
  return `/api/${name.replaceAll('_', '-')}/${pathSegment(resourceId)}`;
}

const PHOTO_FIELDS = [
  'fotoUrls',
  'foto_urls',
  'fotoEvidenUrls',
  'foto_eviden_urls',
  'fotoSebelumUrls',
  'foto_sebelum_urls',
  'fotoSementaraUrls',
  'foto_sementara_urls',
  'fotoSesudahUrls',
  'foto_sesudah_urls',
  'fotoBatangUrls',
  'foto_batang_urls',
];
const CHILD_FIELDS = ['eviden', 'items', 'children'];

const fieldsOf = (value: unknown) => (isPlainObject(value) ? value : {});
const listIn = (holder: PlainObject, name: string) => (Array.isArray(holder[name]) ? (holder[name] as unknown[]) : []);

/** The photos of a record, of the report in it, and of its children; each once. */
export function defaultExtractFotoUrls(record: unknown): string[] {
  const fields = fieldsOf(record);
  const children = CHILD_FIELDS.flatMap((name) => listIn(fields, name));
  const urls = [fields, fields.laporan, ...children].flatMap((holder) =>
    PHOTO_FIELDS.flatMap((name) => listIn(fieldsOf(holder), name)),
  );
  return [...new Set(urls)].filter((url): url is string => typeof url === 'string' && url !== '');
}
