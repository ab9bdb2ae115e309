import type { EditedImage } from '@/platform/image-editor/types';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { normalisasiFoto } from '@/shared/media/normalisasi-foto';
import type { CaraPegang } from '@/shared/media/rencana-foto';

import { cerahkanFotoGelap } from './cerah/cerahkan';

/** Makes the standard photo of a raw shot: upright, of the standard size, and bright enough. Only that file stays. */
export async function olahFoto(mentah: string, pegang: CaraPegang): Promise<EditedImage> {
  const standar = await normalisasiFoto(mentah, pegang).finally(() => buangSementara(mentah));
  const uri = await cerahkanFotoGelap(standar.uri);
  if (uri !== standar.uri) await buangSementara(standar.uri);
  return { ...standar, uri };
}
