import { env } from '@/config/env';
import { ASAL_FOTO_AWAN } from '@/config/penyimpanan-awan';
import { PHOTO_WIDTH } from '@/shared/foto/alamat';
import { gabungTeks } from '@/shared/util/teks';

import type { GarduEviden } from './rekaman';

/** The kinds of photos that a substation has, in their order on every screen. */
export const JENIS_FOTO = ['Gardu', 'Trafo', 'Nameplate', 'PHBTR', 'PHBTR Dalam'] as const;
export type JenisFoto = (typeof JENIS_FOTO)[number];

/** How the register's addresses spell them. */
export const ASET_FOTO_GROUP_SLUG: Readonly<Record<JenisFoto, string>> = {
  Gardu: 'gardu',
  Trafo: 'trafo',
  Nameplate: 'nameplate',
  PHBTR: 'phbtr',
  'PHBTR Dalam': 'phbtr_dalam',
};

export const adalahJenisFoto = (jenis: string): jenis is JenisFoto => Object.hasOwn(ASET_FOTO_GROUP_SLUG, jenis);

export interface FotoAsetGardu {
  asetGarduId: string;
  jenis: string;
  /** The address as it is stored. */
  url: string;
  /** The photo's position within its kind. */
  index: number;
  /** By default the photo service. */
  base?: string;
  version?: string | null;
  /** Pixels. */
  width?: number;
}

/** The address to load a register photo from: the photo service, unless it doesn't know the kind or the host. */
export function resolveAsetGarduFotoUrl(foto: FotoAsetGardu): string {
  const { asetGarduId, jenis, url, index, base = env.cdnUrl, version, width = 0 } = foto;
  const slug = adalahJenisFoto(jenis) ? ASET_FOTO_GROUP_SLUG[jenis] : null;
  if (!slug || ASAL_FOTO_AWAN.some((asal) => url.startsWith(`${asal}/`))) return url;
  const kueri = gabungTeks('&', [
    version && `v=${encodeURIComponent(version)}`,
    width > 0 && Number.isFinite(width) && `w=${Math.round(width)}`,
  ]);
  return `${base}/api/aset-gardu/${encodeURIComponent(asetGarduId)}/foto/${slug}/${index}${kueri && `?${kueri}`}`;
}

/** The photo that stands for a substation: its own, or else the first that there is. */
export function pickGarduThumbnail(eviden: readonly GarduEviden[] = []): { url: string; jenis: string } | null {
  const berfoto = eviden.filter(({ fotoUrls }) => fotoUrls[0]);
  const dipilih = berfoto.find(({ jenis }) => jenis.trim().toLowerCase() === 'gardu') ?? berfoto[0];
  return dipilih ? { url: dipilih.fotoUrls[0]!, jenis: dipilih.jenis } : null;
}

/** The address of a substation's thumbnail at the server itself. Null for a substation without photos. */
export function urlFotoEvidenGardu(
  asetGarduId: string,
  eviden: readonly GarduEviden[] | undefined,
  width: number = PHOTO_WIDTH.TILE,
): string | null {
  const foto = pickGarduThumbnail(eviden);
  return foto && resolveAsetGarduFotoUrl({ ...foto, asetGarduId, index: 0, base: env.apiUrl, width });
}
