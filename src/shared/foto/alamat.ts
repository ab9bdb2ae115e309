import { env } from '@/config/env';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { fnv1a } from '@/shared/util/fnv';

/** The widths in pixels that screens ask for: in lists, on maps, on detail screens and full screen. */
export const PHOTO_WIDTH = { LIST: 200, MAP: 400, TILE: 600, FULL: 1600 } as const;

/** Widths are rounded up to one of these, so that the photo host and the phone cache only a few sizes of a photo. */
const EMBER_LEBAR = [200, 400, 800, 1200];

const BISA_DIKECILKAN = /^https?:\/\/[^/?#]+(?:\/foto\/|\/api\/[^?#]+\/foto(?:[/?]|$))/;

/** Makes a photo's address ask for a standard width of at least this many pixels. Other addresses stay unchanged. */
export function urlFotoLebar(url: string, piksel: number): string {
  if (!(piksel > 0) || !BISA_DIKECILKAN.test(url)) return url;
  const ember = EMBER_LEBAR.find((lebar) => lebar >= Math.round(piksel)) ?? PHOTO_WIDTH.FULL;
  const [, dasar, kueri = '', fragmen = ''] = /^([^?#]*)(?:\?([^#]*))?(#.*)?$/s.exec(url) ?? [];
  const sisa = kueri.split('&').filter((bagian) => bagian && !bagian.startsWith('w='));
  return `${dasar}?${[...sisa, `w=${ember}`].join('&')}${fragmen}`;
}

/** A short hash of the address stored on a record. With it, a replaced photo gets a new address and cache entry. */
export function versiFoto(tersimpan: string | null | undefined): string | undefined {
  return tersimpan ? fnv1a(tersimpan) : undefined;
}

/** Adds the version to a stored photo's address. A local file gets none, because it could not be opened with a query. */
export function alamatBerversi(tersimpan: string): string {
  if (isLocalUri(tersimpan)) return tersimpan;
  return `${tersimpan}${tersimpan.includes('?') ? '&' : '?'}v=${versiFoto(tersimpan)}`;
}

export interface OpsiFoto {
  /** Pixels. */
  width?: number;
  version?: string | number | Date | null;
  /** The photo's position in its group. */
  index?: number;
}

type Butir = string | false | null | undefined;

function lebar({ width }: OpsiFoto): Butir {
  return width !== undefined && width > 0 && Number.isFinite(width) && `w=${Math.round(width)}`;
}

function versi({ version }: OpsiFoto): Butir {
  return !!version && `v=${encodeURIComponent(version instanceof Date ? version.getTime() : version)}`;
}

/** The order of the query is part of the cache's key, so each family keeps its own. */
function diCdn(path: string, kueri: Butir[]): string {
  const butir = kueri.filter(Boolean).join('&');
  return `${env.cdnUrl}/api/${path}${butir && `?${butir}`}`;
}

const fotoEksekusi =
  (laporan: string) =>
  (id: string, group: string, opsi: OpsiFoto = {}): string => {
    const nomor = group === 'sebelum' || group === 'sesudah' ? `/${opsi.index ?? 0}` : '';
    return diCdn(`${laporan}/${id}/foto/${group}${nomor}`, [lebar(opsi), versi(opsi)]);
  };

export const buildFotoRowUrl = fotoEksekusi('laporan-eksekusi-row');

export const buildFotoP0Url = fotoEksekusi('laporan-eksekusi-p0');

export function buildFotoPenebanganUrl(id: string, group: string, opsi: OpsiFoto = {}): string {
  return diCdn(`laporan-penebangan-ekstra/${id}/foto/${group}/${opsi.index ?? 0}`, [lebar(opsi), versi(opsi)]);
}

export function buildFotoTemuanUrl(id: string, index: number, opsi: OpsiFoto & { grup?: string } = {}): string {
  return diCdn(`temuan/${id}/foto/${index}`, [`grup=${opsi.grup ?? 'kondisi'}`, lebar(opsi), versi(opsi)]);
}

/** A reference photo of a work order. */
export function buildFotoWorkOrderUrl(id: string, urutan: number, opsi: Pick<OpsiFoto, 'width'> = {}): string {
  return diCdn(`work-order/${encodeURIComponent(id)}/foto/${urutan}`, [lebar(opsi)]);
}

export function buildFotoPenyeimbanganUrl(
  id: string,
  field: string,
  opsi: OpsiFoto & { jurusanId?: string | null } = {},
): string {
  const { jurusanId, index = 0 } = opsi;
  const tempat = [jurusanId && `jurusanId=${encodeURIComponent(jurusanId)}`, index > 0 && `index=${index}`];
  return diCdn(`laporan-penyeimbangan-gardu/${id}/foto/${field}`, [...tempat, lebar(opsi), versi(opsi)]);
}

export function buildFotoPengukuranUrl(id: string, field: string, opsi: OpsiFoto = {}): string {
  return diCdn(`laporan-pengukuran-gardu/${id}/foto/${field}`, [lebar(opsi), versi(opsi)]);
}

const fotoPemeliharaan =
  (laporan: string) =>
  (id: string, group: string, opsi: OpsiFoto = {}): string =>
    diCdn(`${laporan}/${id}/foto/${group}/${opsi.index ?? 0}`, [versi(opsi), lebar(opsi)]);

export const buildFotoJtmrUrl = fotoPemeliharaan('laporan-pemeliharaan-jtmr');

export const buildFotoGarduUrl = fotoPemeliharaan('laporan-pemeliharaan-gardu');

/** The photo groups of one evidence item of a substation's maintenance. */
export const EVIDEN_GARDU_GROUPS = ['sebelum', 'sementara', 'sesudah'] as const;

export function buildFotoGarduEvidenUrl(id: string, evidenId: string, group: string, opsi: OpsiFoto = {}): string {
  return buildFotoGarduUrl(`${id}/eviden/${evidenId}`, group, opsi);
}
