import { FAKTA_MODUL, isModulKerja, type ModulKerja } from '@/shared/schemas/modul';

/** An id as one step of a path on the server. It may come from a link, and must not lead to another path. */
export function pathSegment(resourceId: string): string {
  // Such a step changes the path however it is written, and the session's token goes along.
  if (resourceId === '.' || resourceId === '..') throw new Error(`Id data tidak sah: ${resourceId}`);
  return encodeURIComponent(resourceId);
}

/** What the server's paths, its share texts and the photo queue call the records of a kind. */
export type ResourceOfKind<Kind extends string> = Kind extends ModulKerja ? `laporan_${Kind}` : Kind;

export const resourceOfKind = <Kind extends string>(kind: Kind) =>
  (isModulKerja(kind) ? `laporan_${kind}` : kind) as ResourceOfKind<Kind>;

export const kindOfResource = (resource: string) => resource.replace(/^laporan_/, '');

/** The server path of all records of a kind. */
export const pathOfKind = (kind: string) => `/api/${resourceOfKind(kind).replaceAll('_', '-')}`;

/** The server path of a record. */
export const endpointForKind = (kind: string, resourceId: string) => `${pathOfKind(kind)}/${pathSegment(resourceId)}`;

/** Where the screen of a record reads it, with all its lists. The photo queue names the kind in its own way. */
export function detailEndpoint(kind: string, resourceId: string): string {
  if (kind === 'gangguan_penyulang') return `/api/gangguan/${pathSegment(resourceId)}`;
  const modul = kindOfResource(kind);
  const rincian = isModulKerja(modul) && FAKTA_MODUL[modul].rincian;
  return endpointForKind(kind, resourceId) + (rincian ? '/detail' : '');
}
