import { env } from '@/config/env';
import { resolveAsetGarduFotoUrl } from '@/features/gardu/foto';
import { buildFotoTemuanUrl, buildFotoWorkOrderUrl, PHOTO_WIDTH } from '@/shared/foto/alamat';
import type { Alamat } from '@/shared/ui/alamat';

import { bolehMulaiKerjakan } from '../aturan';
import { resolveEksekusiRoute, ruteMulaiKerjakan } from '../rute';
import { woRowDariItemTugas, type ItemTugas } from './item';

/** In pixels, for the square photo of a list's card. */
const LEBAR_MINI = 160;

export const ruteDetailTugas = ({ sumber, id }: Pick<ItemTugas, 'sumber' | 'id'>): Alamat =>
  `/${sumber === 'WO' ? 'work-order' : 'temuan'}/${encodeURIComponent(id)}`;

/**
 * The form that starts work on a task, or null when this role can't start it now. It knows only the server's side: ask
 * `useLaporanMenunggu` whether a report of it is still on the phone.
 */
export function ruteMulaiDariDaftar(item: ItemTugas, role: string | null | undefined): Alamat | null {
  if (item.statusTampil !== 'DITUGASKAN') return null;
  const wo = woRowDariItemTugas(item);
  if (wo) return bolehMulaiKerjakan(wo, role) ? ruteMulaiKerjakan(wo) : null;
  if (item.kodeGardu || (item.peran && item.peran !== role)) return null;
  const rute = resolveEksekusiRoute(role, item.jenis === 'temuan_vegetasi' ? 'VEGETASI' : 'NON_VEGETASI');
  return rute && `${rute}?fromTemuan=${encodeURIComponent(item.id)}`;
}

/** `temuanId` is the finding of a photo that doesn't name its own. */
function urlFoto({ id, foto, asetGarduId }: ItemTugas, temuanId: string | null | undefined, width: number) {
  if (!foto) return null;
  const { grup, urutan, jenis, url } = foto;
  switch (grup) {
    case 'kondisi':
    case 'eviden': {
      const pemilik = foto.temuanId ?? temuanId;
      return pemilik && urutan !== null ? buildFotoTemuanUrl(pemilik, urutan, { grup, width }) : null;
    }
    case 'rujukan':
      return urutan === null ? null : buildFotoWorkOrderUrl(id, urutan, { width });
    case 'gardu':
      if (!asetGarduId || !jenis || !url) return null;
      return resolveAsetGarduFotoUrl({ asetGarduId, jenis, url, index: 0, base: env.apiUrl, width });
    default:
      return null;
  }
}

/** The address of the photo that stands for a task, or null. */
export function urlFotoMini(item: ItemTugas, width = LEBAR_MINI): string | null {
  return urlFoto(item, item.sumber === 'TEMUAN' ? item.id : null, width);
}

const BADGE_FOTO = new Map([
  ['kondisi', 'KONDISI'],
  ['eviden', 'EVIDEN'],
  ['rujukan', 'RUJUKAN'],
  ['gardu', 'GARDU'],
]);

/** The photo of a work order's popup on the map, with the word for what it shows. */
export function fotoPopupWo(item: ItemTugas): { url: string; badge: string } | null {
  const url = item.foto?.urutan === null ? null : urlFoto(item, item.temuanId, PHOTO_WIDTH.TILE);
  const badge = BADGE_FOTO.get(item.foto?.grup ?? '');
  return url && badge ? { url, badge } : null;
}
