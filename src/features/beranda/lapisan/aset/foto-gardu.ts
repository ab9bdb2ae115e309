import { env } from '@/config/env';
import { resolveAsetGarduFotoUrl } from '@/features/gardu/foto';
import type { LocalGardu } from '@/features/gardu/rekaman';

import { LEBAR_FOTO_POPUP } from './opsi';

/** The first photo that the register has of a substation, with what it shows. */
export function fotoGardu({ id, eviden, lastSyncAt }: LocalGardu): { url: string; jenis: string } | null {
  const pertama = eviden.find(({ fotoUrls }) => fotoUrls[0]);
  if (!pertama) return null;
  const { jenis, fotoUrls } = pertama;
  const opsi = { index: 0, base: env.apiUrl, version: String(lastSyncAt), width: LEBAR_FOTO_POPUP };
  return { jenis, url: resolveAsetGarduFotoUrl({ asetGarduId: id, jenis, url: fotoUrls[0]!, ...opsi }) };
}
