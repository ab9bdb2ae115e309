import { useAuth } from '@/shared/auth/store';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutation } from '@/shared/mutation-queue/queue/baca';
import { getPatrolRows, getSessionsOfResults } from '@/shared/mutation-queue/queue/patroli';
import { REFUSED } from '@/shared/mutation-queue/row';
import { parseJson } from '@/shared/util/json';
import { objekAtauKosong, sebagaiTeks } from '@/shared/util/nilai';
import { toInstant } from '@/shared/util/wita';

import { inspeksiRutinApi } from '../api';
import { tanyaServer } from '../data/antrean';
import { useSesiInspeksi } from '../data/sesi';
import type { KepalaSesiServer } from '../rekaman-server';
import { gabungDariServer } from './gabung';

/** Results that went again by themselves in this run of the app. A second refusal has another reason. */
const sudahDisusulkan = new Set<string>();

const saat = (teks: unknown) => toInstant(sebagaiTeks(teks)).getTime();

/** Whether the patrol was ended elsewhere: by this phone's own finish, the server had taken all results before it. */
async function berakhirDiTempatLain(userId: string, { id, status, sumber, selesaiAt }: KepalaSesiServer) {
  if (sumber === 'WEB' || (status !== 'SELESAI' && status !== 'DITUTUP_OTOMATIS')) return false;
  const baris = await getPatrolRows(userId, [id]);
  return !baris.some(
    ({ type, isi }) =>
      type === 'inspeksi_rutin.selesai' && saat(objekAtauKosong(parseJson(isi ?? '')).selesaiAt) === saat(selesaiAt),
  );
}

/**
 * Sends a refused result again when its patrol had been ended meanwhile, on the officer's other phone or by a leader: it was recorded
 * before this phone could know. The patrol runs for it once more, and ends again. Returns false when the officer is on another patrol by
 * now: the server takes no second running one, and the result follows once that has ended.
 */
export async function susulkanHasil(hasilId: string): Promise<boolean> {
  const userId = useAuth.getState().user?.id;
  if (!userId || sudahDisusulkan.has(hasilId)) return true;
  const ditolak = (await getPatrolRows(userId, [hasilId])).find(
    ({ type, status }) => type === 'inspeksi_rutin.hasil' && REFUSED.includes(status),
  );
  const sesiId = ditolak && (await getSessionsOfResults(userId)).get(hasilId);
  if (!sesiId) return true;

  // Right after the start, no screen has loaded the phone's patrols yet.
  await useSesiInspeksi.getState().muat(userId);
  const jawaban = await tanyaServer(() => inspeksiRutinApi.detail(sesiId));
  const { tier, dilanjutkanAt } = jawaban.isi.inspeksi;
  // It has run once more since, perhaps for this very result, in an earlier run of the app.
  if (saat(dilanjutkanAt) > ditolak.created_at) return true;
  if (!(await berakhirDiTempatLain(userId, jawaban.isi.inspeksi))) return true;
  // It ends on this phone too.
  await gabungDariServer(jawaban);
  if (useSesiInspeksi.getState().aktifTier[tier] || (await inspeksiRutinApi.aktifPerTier())[tier]) return false;
  const row = await getMutation(ditolak.id);
  if (!row || !REFUSED.includes(row.status)) return true;
  sudahDisusulkan.add(hasilId);
  // Imported plainly, that file would come with the first screen, which also loads it on demand.
  const { ulangiPerubahan } = await import('./ulangi-perubahan');
  await ulangiPerubahan(row);
  emitRecordChanged({ resourceType: row.resource_type, resourceId: hasilId, where: 'outbox' });
  return true;
}
