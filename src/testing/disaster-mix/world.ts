// What is around the app in a process of its own: a clock that jumps, a bad network, a full disk, people, and sudden death.
import { databaseFaults } from '@/platform/database/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { setSesiDitolakHandler } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { getDb, initDatabase } from '@/shared/db/sqlite';
import { freeOfEdits, HELD_BY_REFUSAL, isTakenOut, type FotoUploadQueueRow } from '@/shared/foto-queue/queue/baris';
import { resumeAllForNetworkRecovery, retryAllFailed, retryFailed } from '@/shared/foto-queue/queue/ulang';
import { isFotoWorkerTicking, tickSekali as sendPhotos } from '@/shared/foto-queue/worker/worker';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { UNSETTLED, type MutationQueueRow } from '@/shared/mutation-queue/row';
import { tickSekali as sendChanges } from '@/shared/mutation-queue/worker/worker';
import { initNetListener } from '@/shared/network/net';
import { linkQueues } from '@/shared/sync/link-queues';
import { DAY_MS, HOUR_MS, MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';
import { registerChangeRules } from '@/start/change-rules';

import { createRandom } from '../../../server/demo/random';
import type { Life } from './life';
import { duringRequest, moveClock } from './time';

const STEPS = 60;
/** Two conflicts wait 75 minutes, and several changes of a lane may have to go one after the other. */
const LONGEST_WAIT_MINUTES = 120;

export const life = JSON.parse(String(process.env.LIFE)) as Life;
export const random = createRandom(life.seed * 16 + life.number);
export const chance = (probability: number) => !life.isLast && random.next() < probability;
export const tell = (news: object) => process.stdout.write(`${JSON.stringify(news)}\n`);

// Each life begins at another time, so the clock also jumps while the app is closed.
moveClock(Date.UTC(2026, 0, 5) + Math.floor(random.next() * DAY_MS));
// Upkeep is always due, and passwords are hashed as on a slow phone.
let uptime = 0;
performance.now = () => (uptime += MINUTE_MS);

function maybeDie(probability: number): void {
  if (chance(probability)) process.kill(process.pid, 'SIGKILL');
}

export const currentUsername = () => useAuth.getState().user?.email.split('@')[0];

const PASSWORD = 'lapangan';

export async function signInAs(username: string): Promise<void> {
  const { sesiServer, sambungUlang, logout, login } = useAuth.getState();
  if (currentUsername() === username) {
    if (sesiServer) return;
    // Whose session has ended may type the password again, or sign out first.
    if (random.next() < 0.7 && (await sambungUlang(PASSWORD)) === 'berhasil') return;
  }
  await logout();
  await login(username, PASSWORD);
}

interface Story {
  users: readonly string[];
  /** Whoever is signed in does one more piece of work. */
  work: () => Promise<void>;
  /** What else may happen between two deliveries and during one. */
  more?: (() => unknown)[];
  /** Answers a request in the server's place, or passes it on. */
  answer?: (address: string, init: RequestInit, ask: typeof fetch) => Promise<Response>;
  /** How likely something happens while a photo is on its way, before the server has it. */
  slowUplink?: number;
}

/** As the app does it: an upload that runs keeps its photo. */
const networkReturns = () => resumeAllForNetworkRecovery({ sertakanInProgress: !isFotoWorkerTicking() });

let isHappening = false;
async function somethingHappens({ users, work, more = [] }: Story): Promise<void> {
  if (isHappening) return;
  isHappening = true;
  const happenings: (() => unknown)[] = [
    ...Array.from({ length: 10 }, () => work),
    () => moveClock(random.pick([SECOND_MS, 5 * SECOND_MS, MINUTE_MS])),
    () => moveClock(random.pick([MINUTE_MS, 20 * MINUTE_MS, HOUR_MS])),
    () => moveClock(-random.pick([MINUTE_MS, HOUR_MS, DAY_MS / 2])),
    () => signInAs(random.pick(users)),
    () => random.pick([retryAllFailed, networkReturns])(),
    ...more,
  ];
  try {
    await random.pick(happenings)();
  } catch {
    // The disk was full, and the officer saw that it failed.
  }
  isHappening = false;
}

/** Other people's phones have a good network. */
export const realFetch = globalThis.fetch;
const reply = (status: number, body: object = {}) => Response.json(body, { status });

/** The server applies the first changes of a batch, and then fails the request. */
async function failInTheMiddle(address: string, init: RequestInit, ask: typeof fetch): Promise<Response> {
  const { mutations } = JSON.parse(init.body as string) as { mutations: unknown[] };
  const applied = mutations.slice(0, Math.ceil(random.next() * mutations.length));
  await ask(address, { ...init, body: JSON.stringify({ mutations: applied }) });
  return reply(random.pick([401, 500]));
}

async function deliverBadly(address: string, init: RequestInit, ask: typeof fetch): Promise<Response> {
  const isBatch = address.endsWith('/batch');
  if (chance(0.05)) throw new TypeError('Network request failed');
  if (chance(0.08)) return reply(random.pick([400, 401, 403, 404, 409, 410, 413, 423, 429, 500, 503]));
  // Somebody on the way answers: a public Wi-Fi, a proxy, a gateway whose server is away.
  if (chance(0.05)) return new Response('<h1>Masuk ke Wi-Fi</h1>', { status: random.pick([200, 403, 404, 502]) });
  if (chance(0.03)) return new Response(null, { status: random.pick([200, 204]) });
  if (chance(0.03)) return reply(200, isBatch ? { results: [null] } : { error: 'Penyimpanan penuh' });
  if (chance(0.12)) return isBatch ? failInTheMiddle(address, init, ask) : reply(422, { error: 'Foto rusak' });
  const response = await ask(address, init);
  if (chance(0.1)) throw new TypeError('The answer was lost');
  return response;
}

/**
 * An answer that refuses some changes in the server's place, each at most once, and passes all others on. Like the server,
 * it never refuses what may have been applied before.
 */
export function refusingOnce(
  isRefused: (type: string) => boolean,
  { probability, always, verdict }: { probability: number; always?: () => boolean; verdict: object },
): NonNullable<Story['answer']> {
  const spared = new Set<string>();
  return async (address, init, ask) => {
    if (!address.endsWith('/batch')) return ask(address, init);
    const { mutations } = JSON.parse(init.body as string) as { mutations: { id: string; type: string }[] };
    const sentBefore = await getDb().all<{ id: string }>(
      "SELECT id FROM mutation_queue WHERE error_category = 'transient'",
    );
    for (const { id } of sentBefore) spared.add(id);
    const refused = mutations.filter(
      ({ id, type }) => isRefused(type) && !spared.has(id) && (always?.() || chance(probability)),
    );
    if (refused.length === 0) return ask(address, init);
    for (const { id } of refused) spared.add(id);
    const others = mutations.filter((one) => !refused.includes(one));
    const response = await ask(address, { ...init, body: JSON.stringify({ mutations: others }) });
    if (!response.ok) return response;
    const { results } = (await response.json()) as { results: object[] };
    return reply(200, { results: [...results, ...refused.map(({ id }) => ({ id, ...verdict }))] });
  };
}

let hasSignal = true;
let isCalm = false;
/** Without a signal, the phone knows of it and no request gets through. While it is calm, nothing else goes wrong either. */
export function setSignal(isConnected: boolean, { calm = false } = {}): void {
  hasSignal = isConnected;
  isCalm = calm;
  setNetworkState({ isConnected, isInternetReachable: isConnected });
}

function disturbNetwork(story: Story): void {
  const ask = ((address: string, init: RequestInit) =>
    story.answer ? story.answer(address, init, realFetch) : realFetch(address, init)) as typeof fetch;
  const disturbed: typeof fetch = async (address, init) => {
    if (!hasSignal) throw new TypeError('Network request failed');
    if (!/\/api\/(mutations|photos)\//.test(address as string)) return realFetch(address, init);
    maybeDie(0.01);
    if (/\/photos\//.test(address as string) && chance(story.slowUplink ?? 0)) await somethingHappens(story);
    const response = await deliverBadly(address as string, init!, ask);
    maybeDie(0.01);
    if (chance(0.2)) await somethingHappens(story);
    return response;
  };
  async function whole(address: string, init?: RequestInit): Promise<Response> {
    const response = await disturbed(address, init);
    const body = await response.arrayBuffer();
    return new Response(body.byteLength > 0 ? body : null, response);
  }
  // A busy machine may read an answer late, and until then no time may pass either.
  globalThis.fetch = ((address: string, init?: RequestInit) => duringRequest(whole(address, init))) as typeof fetch;
}

function disturbDatabase(sql: string): Promise<void> {
  if (isCalm) return Promise.resolve();
  maybeDie(0.001);
  const isFull = /^\s*(INSERT|UPDATE|WITH|DELETE|COMMIT)/.test(sql) && chance(0.01);
  return isFull ? Promise.reject(new Error('database or disk is full')) : Promise.resolve();
}

export async function liveThroughDisasters(story: Story): Promise<void> {
  await signInAs(random.pick(story.users));
  databaseFaults.check = disturbDatabase;
  for (let step = 0; step < STEPS; step++) {
    if (chance(0.3)) await random.pick([sendChanges, sendChanges, sendPhotos])();
    else await somethingHappens(story);
    if (chance(0.5)) await signInAs(currentUsername() ?? random.pick(story.users));
  }
}

/** The signed-in user's changes and photos that haven't arrived. Photos that an edit or a refusal holds wait as long as that. */
export async function undelivered(): Promise<{ changes: MutationQueueRow[]; photos: FotoUploadQueueRow[] }> {
  const photos = await getDb().all<FotoUploadQueueRow>(
    `SELECT * FROM foto_upload_queue AS foto
     WHERE status <> 'success' AND owner_user_id = ? AND ${freeOfEdits('foto')} AND NOT ${HELD_BY_REFUSAL}`,
    [useAuth.getState().user!.id],
  );
  return { changes: await getMutations({ status: UNSETTLED, limit: 1000 }), photos };
}

/** Sends all that should get through, and tells what still waits when it should have arrived long ago. */
export async function deliverEverything(username: string, waiting: () => Promise<unknown[]>): Promise<void> {
  await signInAs(username);
  await retryAllFailed();
  for (let minute = 0; (await waiting()).length > 0; minute++) {
    if (minute === LONGEST_WAIT_MINUTES) return void tell({ stranded: await waiting() });
    // Here every officer stays with the photos that somebody has taken out.
    for (const photo of (await undelivered()).photos) if (isTakenOut(photo)) await retryFailed(photo.id);
    await sendChanges();
    await sendPhotos();
    moveClock(MINUTE_MS);
  }
}

/** Starts the app without screens. */
export async function startApp(story: Story): Promise<void> {
  disturbNetwork(story);
  initNetListener();
  linkQueues();
  registerChangeRules();
  setSesiDitolakHandler(() => void useAuth.getState().turunKeOffline());
  await initDatabase();
}

export function endLife(): never {
  tell({ finished: true });
  process.exit();
}
