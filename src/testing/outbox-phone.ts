import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { setSesiDitolakHandler } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { getDb, initDatabase } from '@/shared/db/sqlite';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { ACCEPTED } from '@/shared/mutation-queue/row';
import { tickSekali } from '@/shared/mutation-queue/worker/worker';
import { initNetListener } from '@/shared/network/net';
import { linkQueues } from '@/shared/sync/link-queues';
import { simpanBersama } from '@/shared/sync/simpan-bersama';
import { DAY_MS } from '@/shared/util/durasi';

/** What a test wants of this process, in which the app runs without screens, as Fajar's. */
export interface Perintah {
  /** How many records he makes before there is a signal, each with a photo, and changes twice. */
  rekaman: number;
  bencana?: {
    akibat: keyof typeof AKIBAT;
    /** One of the steps below, or part of a database statement. */
    saat: string;
    /** At which time that this happens; the first when left out. */
    ke?: number;
  };
}

/** What the test gets back: lines of JSON. */
export type Kabar =
  /** The disaster is about to happen. */
  | { terjadi: string }
  | { disimpan: string }
  /** At the start: what the phone shows as sent. */
  | { terkirim: string[] }
  /** At the end: how many photos don't know the part of the record that they belong to. */
  | { fotoTanpaInduk: number };

const PASSWORD = 'lapangan';
const LEWAT_SEMUA_JEDA_MS = 660_000;

const { rekaman, bencana } = JSON.parse(String(process.env.PERINTAH)) as Perintah;
const kabarkan = (kabar: Kabar) => process.stdout.write(`${JSON.stringify(kabar)}\n`);

const jam = Date.now;
let geserMs = 0;
Date.now = () => jam() + geserMs;
// Upkeep is always due, and passwords are hashed as on a slow phone.
let menit = 0;
performance.now = () => (menit += 1) * 60_000;

let gagalTulis = 0;
const AKIBAT = {
  mati: () => void process.kill(process.pid, 'SIGKILL'),
  'disk penuh': () => void (gagalTulis = 30),
  'jam mundur': () => void (geserMs -= DAY_MS),
  async 'orang lain masuk'() {
    await useAuth.getState().logout();
    await useAuth.getState().login('eko', PASSWORD);
    await simpan('milik-eko', 0);
  },
};

let kali = 0;
async function langkah(nama: string): Promise<void> {
  if (!bencana || !nama.includes(bencana.saat) || ++kali !== (bencana.ke ?? 1)) return;
  kabarkan({ terjadi: bencana.akibat });
  await AKIBAT[bencana.akibat]();
}

databaseFaults.check = async (sql) => {
  await langkah(sql);
  if (gagalTulis > 0 && !/^\s*(SELECT|ROLLBACK)/.test(sql)) {
    gagalTulis -= 1;
    throw new Error('database or disk is full');
  }
};

const { fetch } = globalThis;
globalThis.fetch = async (alamat, isi) => {
  const batch = (alamat as string).endsWith('/batch');
  if (batch) await langkah('dikirim');
  const jawaban = await fetch(alamat, isi);
  if (batch) await langkah('dijawab');
  return jawaban;
};

async function simpan(resourceId: string, nomor: number): Promise<void> {
  await langkah('disimpan');
  const mutation = { type: 'uji.ubah', resourceType: 'uji', resourceId, payload: { nomor } };
  const sourceUri = `${files.cache}a.jpg`;
  const foto = { group: 'kondisi', index: 0, sourceUri, parentChildTempId: 'sementara' } as const;
  const baru = async () => (await simpanBersama({ mutation, laporanType: 'temuan', fotos: [foto] })).id;
  kabarkan({ disimpan: await (nomor === 0 ? baru() : enqueueMutation(mutation)) });
}

/** Whoever has unsent work signs in, if they have to, and sends it. */
async function kirimSemua(fajar: string): Promise<void> {
  for (;;) {
    const row = await getDb().first<{ user_id: string }>(
      `SELECT user_id FROM mutation_queue WHERE status NOT IN ('${ACCEPTED}', 'failed_permanent', 'dropped')`,
    );
    if (!row) return;
    const { user, sesiServer, login, logout, sambungUlang } = useAuth.getState();
    if (user?.id !== row.user_id) {
      await logout();
      await login(row.user_id === fajar ? 'fajar' : 'eko', PASSWORD);
    } else if (!sesiServer) {
      await sambungUlang(PASSWORD);
    }
    await tickSekali();
    geserMs += LEWAT_SEMUA_JEDA_MS;
  }
}

async function jalankan(): Promise<void> {
  initNetListener();
  linkQueues();
  setSesiDitolakHandler(() => void useAuth.getState().turunKeOffline());
  await Promise.all([initDatabase(), useAuth.getState().bootstrap(), files.writeText(`${files.cache}a.jpg`, 'foto')]);
  const terkirim = await getDb().all<{ id: string }>(`SELECT id FROM mutation_queue WHERE status = '${ACCEPTED}'`);
  kabarkan({ terkirim: terkirim.map(({ id }) => id) });

  for (let nomor = 0; nomor < 3; nomor++) for (let i = 0; i < rekaman; i++) await simpan(`r${i}`, nomor);
  await kirimSemua(useAuth.getState().user!.id);
  const tanpaInduk = await getDb().all('SELECT id FROM foto_upload_queue WHERE parent_child_id IS NULL');
  kabarkan({ fotoTanpaInduk: tanpaInduk.length });
  process.exit();
}

void jalankan();
