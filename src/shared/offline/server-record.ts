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

/** What the server's paths and the photo queue call the records of a kind. */
export const resourceOfKind = (kind: string) => (REPORT_KINDS.has(kind) ? `laporan_${kind}` : kind);

/** The server path of a record. */
export function endpointForKind(kind: string, resourceId: string): string {
  return `/api/${resourceOfKind(kind).replaceAll('_', '-')}/${pathSegment(resourceId)}`;
}

/** The reports that the server gives with all their lists only at a path of their own. */
const WITH_DETAIL = ['pemeliharaan_jtmr', 'pemeliharaan_gardu', 'pengukuran_gardu', 'penyeimbangan_gardu'].map(
  resourceOfKind,
);

/** Where the screen of a record reads it, with all its lists. */
export function detailEndpoint(kind: string, resourceId: string): string {
  if (kind === 'gangguan_penyulang') return `/api/gangguan/${pathSegment(resourceId)}`;
  return endpointForKind(kind, resourceId) + (WITH_DETAIL.includes(resourceOfKind(kind)) ? '/detail' : '');
}
