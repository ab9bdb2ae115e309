import type { FotoUploadQueueRow } from './queue/baris';

/** The reports whose photos are filed under the circuits that were measured. */
export const RESOURCE_FOTO_PER_JURUSAN: readonly string[] = ['laporan_pengukuran_gardu', 'laporan_penyeimbangan_gardu'];

export function fotoPerJurusan(laporanType: string | null | undefined): boolean {
  return RESOURCE_FOTO_PER_JURUSAN.includes(laporanType ?? '');
}

export const evidenSubPath = (evidenId: string) => `/eviden/${evidenId}`;

interface BagianLaporan {
  evidenId?: string | null | false;
  jurusanId?: string | null | false;
}

/** The part of a report that a photo belongs to: a row of its evidence, or a direction that was measured. Empty for the report itself. */
export const subPathBagian = ({ evidenId, jurusanId }: BagianLaporan): string =>
  evidenId ? evidenSubPath(evidenId) : jurusanId ? `/jurusan/${jurusanId}` : '';

/** The report whose evidence rows have photo groups of the same names as its own. */
export const RESOURCE_FOTO_PER_EVIDEN = 'laporan_pemeliharaan_gardu';

/** Names one place for a photo in a report. */
export function fotoKey(group: string, index: number, subPath = ''): string {
  return subPath ? `${group}:${index}:${subPath}` : `${group}:${index}`;
}

/** Where a photo stands on the server. */
export interface AlamatFoto {
  resource: string;
  laporanId: string;
  group: string;
  index: number;
  /** The part of the report, such as "/eviden/e1". May be empty. */
  subPath: string;
}

export const slotKey = ({ resource, laporanId, group, index, subPath }: AlamatFoto) =>
  `slot:${[resource, laporanId, group, index, subPath].join('|')}`;

function pathDari(url: string): string {
  const [alamat = ''] = url.split(/[?#]/);
  return alamat.replace(/^.*?:\/\/[^/]*/, '');
}

/** The key of a photo by its file on the server. Empty for an address that doesn't end in a file name. */
export function fileKey(url: string): string {
  const path = pathDari(url);
  return /\.[^/]*$/.test(path) ? `file:${path}` : '';
}

function parameter(url: string, nama: string): string | undefined {
  const bagian = /\?(.*)/s.exec(url)?.[1]?.split('&');
  const nilai = bagian?.find((satu) => satu.startsWith(`${nama}=`))?.slice(nama.length + 1);
  try {
    return nilai && decodeURIComponent(nilai);
  } catch {
    // A value such as "50%" was never encoded, and is taken as it is.
    return nilai;
  }
}

const ALAMAT = /^\/api\/([a-z\d-]+)\/([^/]+)\/(?:eviden\/([^/]+)\/)?foto\/([^/]+)(?:\/(\d+))?$/;

/** Reads the server's address of a photo. */
export function parseFotoProxyUrl(url: string): AlamatFoto | null {
  const [, jenis, laporanId, evidenId, segmen, nomor] = ALAMAT.exec(pathDari(url)) ?? [];
  if (!jenis || !laporanId || !segmen) return null;
  const resource = jenis.replaceAll('-', '_');
  const jurusanId = fotoPerJurusan(resource) && parameter(url, 'jurusanId');
  const subPath = subPathBagian({ evidenId, jurusanId });

  // Findings and work orders number their photos where others name the group.
  if (resource === 'temuan' || resource === 'work_order') {
    const index = parseInt(segmen, 10);
    const group = resource === 'temuan' ? parameter(url, 'grup') || 'kondisi' : 'rujukan';
    return index >= 0 ? { resource, laporanId, group, index, subPath } : null;
  }
  const index = [nomor, parameter(url, 'index')].find((satu) => /^\d+$/.test(satu ?? ''));
  return { resource, laporanId, group: segmen, index: Number(index ?? 0), subPath };
}

type BarisSalinan = Pick<
  FotoUploadQueueRow,
  | 'resource'
  | 'resource_client_id'
  | 'foto_group'
  | 'photo_index'
  | 'sub_path'
  | 'phasa'
  | 'when_slot'
  | 'parent_child_id'
  | 'server_url'
> &
  Partial<Pick<FotoUploadQueueRow, 'parent_child_temp_id'>>;

/** All keys under which the private copy of a queued photo is looked for. */
export function kunciSalinan(row: BarisSalinan): string[] {
  const jurusanId = fotoPerJurusan(row.resource) && row.parent_child_id;
  const evidenId = row.resource === RESOURCE_FOTO_PER_EVIDEN && (row.parent_child_id ?? row.parent_child_temp_id);
  const grupUkur = row.phasa && [row.phasa, row.when_slot].filter(Boolean).join('_');
  const slots = [row.foto_group, grupUkur].flatMap((group) => {
    if (!group) return [];
    const subPath = subPathBagian({ evidenId, jurusanId }) || (row.sub_path ?? '');
    const { resource, resource_client_id: laporanId, photo_index } = row;
    return slotKey({ resource, laporanId, group, index: photo_index ?? 0, subPath });
  });
  return [fileKey(row.server_url ?? ''), ...slots].filter(Boolean);
}

/** The groups that can serve as a report's thumbnail, the best first. */
const SAMPUL = ['collage', 'sesudah', 'sebelum'];

/** The private copy of a photo that a screen knows by its address on the server. */
export function resolveOfflineFoto(
  salinan: ReadonlyMap<string, string>,
  url: string | null | undefined,
): string | null {
  if (!url?.startsWith('http') || salinan.size === 0) return null;
  const alamat = parseFotoProxyUrl(url);
  const kunci = [fileKey(url)];
  if (alamat) kunci.push(slotKey(alamat));
  if (alamat?.group === 'thumbnail') kunci.push(...SAMPUL.map((group) => slotKey({ ...alamat, group, index: 0 })));
  const ada = kunci.find((satu) => salinan.has(satu));
  return (ada && salinan.get(ada)) ?? null;
}
