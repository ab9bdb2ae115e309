import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { initDatabase } from '@/shared/db/sqlite';
import { enqueueFotoUploadV2 } from '@/shared/foto-queue/enqueue';
import { computeFotoHash } from '@/shared/foto-queue/hash';
import { getQueueStats } from '@/shared/foto-queue/queue/hitung';
import { tickSekali } from '@/shared/foto-queue/worker/worker';
import { initNetListener } from '@/shared/network/net';

import { signIn } from './sign-in';

/** What a test wants of this process, in which the app runs without screens. */
export interface Perintah {
  userId: string;
  /** How many photos the officer takes for the finding "t1". */
  foto: number;
  /** The process is killed at one of the steps below, or at a statement with this part. */
  matiSaat?: string;
}

const LEWAT_SEMUA_JEDA_MS = 600_000;

const { userId, foto, matiSaat } = JSON.parse(String(process.env.PERINTAH)) as Perintah;

let kali = 0;
function langkah(nama: string): Promise<void> {
  // Not at the first time: something is on its way by then.
  if (matiSaat && nama.includes(matiSaat) && ++kali === 3) process.kill(process.pid, 'SIGKILL');
  return Promise.resolve();
}
databaseFaults.check = langkah;

const kirim = globalThis.fetch;
globalThis.fetch = async (...permintaan) => {
  await langkah('dikirim');
  const jawaban = await kirim(...permintaan);
  await langkah('dijawab');
  return jawaban;
};

async function belumSemua(): Promise<boolean> {
  const { pending, inProgress } = await getQueueStats();
  return pending + inProgress > 0;
}

async function jalankan(): Promise<void> {
  initNetListener();
  await initDatabase();
  signIn(userId);
  for (let index = 0; index < foto; index++) {
    const uri = `${files.cache}${index}.jpg`;
    await files.writeText(uri, `foto ${index}`);
    const { hash } = await computeFotoHash(uri);
    const tempat = { laporanType: 'temuan', laporanId: 't1', group: 'kondisi', index } as const;
    await enqueueFotoUploadV2({ ...tempat, uri, fotoHash: hash });
    // From now on the officer believes that it will arrive.
    process.stdout.write(`${hash}\n`);
  }

  const jam = Date.now;
  for (let geserMs = 0; await belumSemua(); geserMs += LEWAT_SEMUA_JEDA_MS) {
    Date.now = () => jam() + geserMs;
    await tickSekali();
  }
  process.exit();
}

void jalankan();
