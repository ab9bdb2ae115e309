import { urlFotoAsli } from '@/shared/media/berkas-foto';
import { offlineFotoUri, offlineFotoUriDariCacheGambar } from '@/shared/offline/foto-offline';

/** The address of the photo in its full size, if this one asks for a width. */
export function urlTanpaLebar(url: string): string | null {
  const tanpa = urlFotoAsli(url);
  return tanpa === url ? null : tanpa;
}

/** The photo's copy on this phone, whatever size it has. */
export async function fotoLokal(url: string): Promise<string | null> {
  const salinan = await offlineFotoUri(url);
  const asli = urlTanpaLebar(url);
  if (salinan || !asli) return salinan;
  return (await offlineFotoUri(asli)) ?? (await offlineFotoUriDariCacheGambar(asli));
}
