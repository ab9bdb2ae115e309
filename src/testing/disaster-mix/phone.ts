// The app without screens, in a process of its own that lives until it's killed or has done its steps.
import { databaseFaults } from '@/platform/database/index.node';
import { setSesiDitolakHandler } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { getDb, initDatabase } from '@/shared/db/sqlite';
import { freeOfEdits } from '@/shared/foto-queue/queue/baris';
import { resumeAllForNetworkRecovery, retryAllFailed } from '@/shared/foto-queue/queue/ulang';
import { tickSekali as sendPhotos } from '@/shared/foto-queue/worker/worker';
import { kunciUrutan } from '@/shared/mutation-queue/lanes';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { retryNow } from '@/shared/mutation-queue/queue/enqueue';
import { UNSETTLED, type MutationQueueRow } from '@/shared/mutation-queue/row';
import { tickSekali as sendChanges } from '@/shared/mutation-queue/worker/worker';
import { initNetListener } from '@/shared/network/net';
import { linkQueues } from '@/shared/sync/link-queues';
import { DAY_MS, HOUR_MS, MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';

import { createRandom } from '../../../server/demo/random';
import { createOfficer, currentUsername } from './officer';
import type { Life, News, Payload } from './story';

const USERS = ['fajar', 'gita'];
const STEPS = 60;
/** Two conflicts wait 75 minutes, and several changes of a lane may have to go one after the other. */
const LONGEST_WAIT_MINUTES = 120;

const life = JSON.parse(String(process.env.LIFE)) as Life;
const random = createRandom(life.seed * 16 + life.number);
const chance = (probability: number) => !life.isLast && random.next() < probability;
const tell = (news: News) => process.stdout.write(`${JSON.stringify(news)}\n`);
const work = createOfficer(life, random, (saved) => tell({ saved }));

// Each life begins at another time, so the clock also jumps while the app is closed.
let now = Date.UTC(2026, 0, 5) + Math.floor(random.next() * DAY_MS);
Date.now = () => (now += 1);
// Upkeep is always due, and passwords are hashed as on a slow phone.
let uptime = 0;
performance.now = () => (uptime += MINUTE_MS);

function maybeDie(probability: number): void {
  if (chance(probability)) process.kill(process.pid, 'SIGKILL');
}

async function signInAs(username: string): Promise<void> {
  if (currentUsername() === username && useAuth.getState().sesiServer) return;
  await useAuth.getState().logout();
  await useAuth.getState().login(username, 'lapangan');
}

async function retryOneByHand(): Promise<void> {
  // Who retries a dropped change asks for it to arrive out of its order.
  const rows = (await getMutations()).filter(({ status }) => status !== 'dropped');
  if (rows.length > 0) await retryNow(random.pick(rows).id);
}

/** What people and the clock do, between two deliveries and during one. */
const HAPPENINGS: (() => unknown)[] = [
  ...Array.from({ length: 10 }, () => work),
  () => (now += random.pick([SECOND_MS, 5 * SECOND_MS, MINUTE_MS])),
  () => (now += random.pick([MINUTE_MS, 20 * MINUTE_MS, HOUR_MS])),
  () => (now -= random.pick([MINUTE_MS, HOUR_MS, DAY_MS / 2])),
  () => signInAs(random.pick(USERS)),
  retryOneByHand,
  () => random.pick([retryAllFailed, resumeAllForNetworkRecovery])(),
];

let isHappening = false;
async function somethingHappens(): Promise<void> {
  if (isHappening) return;
  isHappening = true;
  try {
    await random.pick(HAPPENINGS)();
  } catch {
    // The disk was full, and the officer saw that it failed.
  }
  isHappening = false;
}

let poisonWorks = true;
const realFetch = globalThis.fetch;
const answer = (status: number, body: object = {}) => Response.json(body, { status });

/** The server applies the first changes of a batch, and then fails the request. */
async function failInTheMiddle(address: string, init: RequestInit): Promise<Response> {
  const { mutations } = JSON.parse(init.body as string) as { mutations: unknown[] };
  const applied = mutations.slice(0, Math.ceil(random.next() * mutations.length));
  await realFetch(address, { ...init, body: JSON.stringify({ mutations: applied }) });
  return answer(random.pick([401, 500]));
}

async function deliverBadly(address: string, init: RequestInit): Promise<Response> {
  const isBatch = address.endsWith('/batch');
  if (isBatch && poisonWorks && (init.body as string).includes('"poison":true')) return answer(500);
  if (chance(0.05)) throw new TypeError('Network request failed');
  if (chance(0.08)) return answer(random.pick([400, 401, 500, 503]));
  if (chance(0.03)) return new Response('<h1>Masuk ke Wi-Fi</h1>');
  if (chance(0.03)) return answer(200, isBatch ? { results: [null] } : { error: 'Penyimpanan penuh' });
  if (chance(0.12)) return isBatch ? failInTheMiddle(address, init) : answer(422, { error: 'Foto rusak' });
  const response = await realFetch(address, init);
  if (chance(0.1)) throw new TypeError('The answer was lost');
  return response;
}

globalThis.fetch = async (address, init) => {
  if (!/\/api\/(mutations|photos)\//.test(address as string)) return realFetch(address, init);
  maybeDie(0.01);
  const response = await deliverBadly(address as string, init!);
  maybeDie(0.01);
  if (chance(0.2)) await somethingHappens();
  return response;
};

function disturbDatabase(sql: string): Promise<void> {
  maybeDie(0.001);
  const isFull = /^\s*(INSERT|UPDATE|WITH|DELETE|COMMIT)/.test(sql) && chance(0.01);
  return isFull ? Promise.reject(new Error('database or disk is full')) : Promise.resolve();
}

const allRows = () => getDb().all<MutationQueueRow>('SELECT * FROM mutation_queue ORDER BY rowid');
const deedsOf = (row: MutationQueueRow) => Object.values((JSON.parse(row.payload) as Payload).changes);

async function tellRows(): Promise<void> {
  tell({ rows: (await allRows()).map((row) => ({ status: row.status, deeds: deedsOf(row) })) });
}

async function liveThroughDisasters(): Promise<void> {
  await signInAs(random.pick(USERS));
  databaseFaults.check = disturbDatabase;
  for (let step = 0; step < STEPS; step++) {
    if (chance(0.3)) await random.pick([sendChanges, sendChanges, sendPhotos])();
    else await somethingHappens();
    if (chance(0.5)) await signInAs(currentUsername()!);
  }
}

/** The signed-in user's rows that should get through: all but those that wait behind a poisoned one. */
async function waiting(): Promise<unknown[]> {
  const rows = await getMutations({ status: UNSETTLED, limit: 1000 });
  if (poisonWorks) {
    const poisoned = rows.filter((row) => deedsOf(row).some(({ poison }) => poison)).map(kunciUrutan);
    return rows.filter((row) => !poisoned.includes(kunciUrutan(row)));
  }
  const photos = await getDb().all(
    `SELECT * FROM foto_upload_queue AS foto WHERE status <> 'success' AND owner_user_id = ? AND ${freeOfEdits('foto')}`,
    [useAuth.getState().user!.id],
  );
  return [...rows, ...photos];
}

async function deliverEverything(username: string): Promise<void> {
  await signInAs(username);
  await retryAllFailed();
  for (let minute = 0; (await waiting()).length > 0; minute++) {
    if (minute === LONGEST_WAIT_MINUTES) return void tell({ stranded: await waiting() });
    await sendChanges();
    await sendPhotos();
    now += MINUTE_MS;
  }
}

async function live(): Promise<void> {
  initNetListener();
  linkQueues();
  setSesiDitolakHandler(() => void useAuth.getState().turunKeOffline());
  await initDatabase();
  await tellRows();
  if (life.isLast) {
    for (const username of USERS) await deliverEverything(username);
    poisonWorks = false;
    for (const username of USERS) await deliverEverything(username);
    await tellRows();
  } else {
    await liveThroughDisasters();
  }
  tell({ finished: true });
  process.exit();
}

void live();
