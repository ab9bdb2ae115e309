import { v7 as uuidv7 } from 'uuid';

import { databaseFaults } from '@/platform/database/index.node';
import { useAuth } from '@/shared/auth/store';
import { initDatabase } from '@/shared/db/sqlite';
import { formDraft } from '@/shared/form/draft';
import { initNetListener } from '@/shared/network/net';
import { linkQueues } from '@/shared/sync/link-queues';

import { kirimSemua, simpanRow, tigaFoto } from './laporan';

/** What a test wants of this process, in which an officer sends every ROW draft that the phone lists. */
export interface Perintah {
  /** He fills in a draft first. */
  drafBaru?: boolean;
  /** The process is killed at a statement with this part, or at "tersimpan": after the commit, before the draft goes. */
  matiSaat?: string;
}

const { drafBaru, matiSaat } = JSON.parse(String(process.env.PERINTAH)) as Perintah;

function langkah(nama: string): Promise<void> {
  if (matiSaat && nama.includes(matiSaat)) process.kill(process.pid, 'SIGKILL');
  return Promise.resolve();
}

async function jalankan(): Promise<void> {
  initNetListener();
  linkQueues();
  await Promise.all([initDatabase(), useAuth.getState().bootstrap()]);
  const userId = useAuth.getState().user?.id;
  if (drafBaru) await formDraft.save('eksekusi-row', userId, { title: 'Segmen Balai', data: {}, laporanId: uuidv7() });

  databaseFaults.check = langkah;
  for (const draf of await formDraft.list('eksekusi-row', userId)) {
    process.stdout.write(`${draf.title}\n`);
    await simpanRow(await tigaFoto(), { id: draf.laporanId!, draftId: draf.id });
    await langkah('tersimpan');
    await formDraft.remove('eksekusi-row', userId, draf.id);
  }
  await kirimSemua();
  process.exit();
}

void jalankan();
