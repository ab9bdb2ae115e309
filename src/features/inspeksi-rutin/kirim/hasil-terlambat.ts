import { createQueue } from '@/platform/queue';
import { failureText, log } from '@/shared/monitoring/log';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { REFUSED } from '@/shared/mutation-queue/row';
import { onNetworkBack } from '@/shared/network/net';

const SESI = 'inspeksi_rutin';
const HASIL = 'inspeksi_rutin_hasil';

/** Watches for results that come too late for their patrol, as long as the app runs. Returns the function that ends it. */
export function ikutiHasilTerlambat(): () => void {
  const satuPerSatu = createQueue();
  /** The signal had gone again before the server could be asked for their patrol, or their officer is on another one. */
  const tertunda = new Set<string>();

  async function susulkan(id: string): Promise<void> {
    tertunda.delete(id);
    try {
      // The first screen loads this file, and hardly any result comes too late.
      const tuntas = await satuPerSatu(async () => (await import('./susulkan-hasil')).susulkanHasil(id));
      if (!tuntas) tertunda.add(id);
    } catch (failure) {
      tertunda.add(id);
      log.warn('[inspeksi-rutin] hasil terlambat belum disusulkan', { id, err: failureText(failure) });
    }
  }

  /** The background task sends without anybody who watches, and the app may have ended right after a refusal. */
  async function susulkanTerlewat(): Promise<void> {
    const ditolak = await getMutations({ resourceType: HASIL, status: REFUSED });
    for (const { resource_id } of ditolak) void susulkan(resource_id);
  }
  const susulkanTertunda = () => [...tertunda].forEach((id) => void susulkan(id));
  susulkanTerlewat().catch(() => {});
  const stops = [
    onRecordChanged(({ resourceType, resourceId, where }) => {
      if (resourceType === HASIL && where === 'outbox') void susulkan(resourceId);
      if (resourceType === SESI && where === 'server') susulkanTertunda();
    }),
    onNetworkBack(susulkanTertunda),
  ];
  return () => stops.forEach((stop) => stop());
}
