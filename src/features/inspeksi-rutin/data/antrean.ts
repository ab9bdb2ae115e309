import type { Statements } from '@/platform/database/types';
import { getDb } from '@/shared/db/sqlite';
import { listRecordsAwaitingFotos } from '@/shared/foto-queue/queue/daftar';
import { requireUserId } from '@/shared/mutation-queue/queue/enqueue';
import { getPatrolRows } from '@/shared/mutation-queue/queue/patroli';

import type { IsiAntrean, JawabanServer } from '../aturan/patroli';

/** What the queues hold of an officer's patrols. */
export async function bacaAntrean(userId: string, db: Statements = getDb()): Promise<IsiAntrean> {
  const baris = await getPatrolRows(userId, null, db);
  return { baris, fotoUtama: await listRecordsAwaitingFotos('inspeksi_rutin_hasil', userId, { group: 'foto', db }) };
}

/** Asks the server, and notes what was on its way to it before. */
export async function tanyaServer<Isi>(tanya: () => Promise<Isi>): Promise<JawabanServer<Isi>> {
  const sebelum = await bacaAntrean(requireUserId());
  return { isi: await tanya(), sebelum };
}
