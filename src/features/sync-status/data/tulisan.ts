import { listRefusedContents } from '@/shared/mutation-queue/queue/daftar';
import { bacaSalinan } from '@/shared/offline/offline-cache';

import { tulisanPerubahan } from '../aturan/tulisan';

/**
 * Makes a reader of what a user wrote in his refused changes, by their ids. The screen reads it again and again, so it works out only
 * what is new.
 */
export function buatPembacaTulisan(): (userId: string) => Promise<Map<string, string>> {
  let terbaca = new Map<string, { payload: string; tulisan: string }>();
  return async (userId) => {
    const ditolak = await listRefusedContents(userId);
    const semua = ditolak.map(async (satu) => {
      const { id, payload, resource_type, resource_id } = satu;
      const lama = terbaca.get(id);
      if (lama?.payload === payload) return [id, lama] as const;
      const salinan = await bacaSalinan(resource_type, resource_id);
      return [id, { payload, tulisan: tulisanPerubahan(satu, salinan?.data) }] as const;
    });
    terbaca = new Map(await Promise.all(semua));
    return new Map([...terbaca].map(([id, { tulisan }]) => [id, tulisan]));
  };
}
