import { getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { createYangBisaDiganti } from '@/shared/sync/ganti-create';

/** Whether a finding can still be changed in all its fields and photos, because the server certainly lacks it. */
export async function bisaUbahSemua(temuanId: string): Promise<boolean> {
  return createYangBisaDiganti(await getMutationsOfRecord('temuan', temuanId)) !== null;
}
