import type { WithPhotos } from '@/shared/form/photos';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { getFotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { belumSampai, fotoDariAntrean } from '@/shared/laporan/foto-tersimpan';
import { gabungTeks } from '@/shared/util/teks';

import { tempatFoto } from './jurusan';

/**
 * Adds the meter photos that still wait in the upload queue to the values of an edit. The server's record doesn't have
 * them yet, and without them the form would ask an officer who has left the substation to take them again.
 */
export async function denganFotoAntre<Isian extends Partial<WithPhotos>>(
  isian: Isian | 'tidak-lengkap',
  laporanType: LaporanType,
  laporanId: string,
): Promise<Isian | 'tidak-lengkap'> {
  if (isian === 'tidak-lengkap') return isian;
  const photos = { ...isian.photos };
  for (const foto of (await getFotoAntrean(laporanType, laporanId)).filter(belumSampai)) {
    const { phasa, whenSlot, parentChildId } = foto;
    if (phasa) photos[tempatFoto(parentChildId, gabungTeks('_', [phasa, whenSlot]))] = [fotoDariAntrean(foto)];
  }
  return { ...isian, photos };
}
