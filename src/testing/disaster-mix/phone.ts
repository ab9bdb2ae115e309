// An officer whose app sends made-up changes and their photos.
import { getDb } from '@/shared/db/sqlite';
import { kunciUrutan } from '@/shared/mutation-queue/lanes';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { retryNow } from '@/shared/mutation-queue/queue/enqueue';
import type { MutationQueueRow } from '@/shared/mutation-queue/row';

import { createOfficer } from './officer';
import type { Memories, News, Payload } from './story';
import { deliverEverything, endLife, life, liveThroughDisasters, random, startApp, tell, undelivered } from './world';

const USERS = ['fajar', 'gita'];
const tellNews = (news: News) => tell(news);
const work = createOfficer({ ...life, ...(life as unknown as Memories) }, random, (saved) => tellNews({ saved }));

async function retryOneByHand(): Promise<void> {
  // Who retries a dropped change asks for it to arrive out of its order.
  const rows = (await getMutations()).filter(({ status }) => status !== 'dropped');
  if (rows.length > 0) await retryNow(random.pick(rows).id);
}

let poisonWorks = true;

async function answer(address: string, init: RequestInit, ask: typeof fetch): Promise<Response> {
  const isPoisoned = address.endsWith('/batch') && poisonWorks && (init.body as string).includes('"poison":true');
  return isPoisoned ? Response.json({}, { status: 500 }) : ask(address, init);
}

const deedsOf = (row: MutationQueueRow) => Object.values((JSON.parse(row.payload) as Payload).changes);

async function tellRows(): Promise<void> {
  const rows = await getDb().all<MutationQueueRow>('SELECT * FROM mutation_queue ORDER BY rowid');
  tellNews({ rows: rows.map((row) => ({ status: row.status, deeds: deedsOf(row) })) });
}

/** What should get through: all but what waits behind a poisoned change. */
async function waiting(): Promise<unknown[]> {
  const { changes, photos } = await undelivered();
  if (!poisonWorks) return [...changes, ...photos];
  const poisoned = changes.filter((row) => deedsOf(row).some(({ poison }) => poison)).map(kunciUrutan);
  return changes.filter((row) => !poisoned.includes(kunciUrutan(row)));
}

async function live(): Promise<void> {
  const story = { users: USERS, work, more: [retryOneByHand], answer };
  await startApp(story);
  await tellRows();
  if (life.isLast) {
    for (const username of USERS) await deliverEverything(username, waiting);
    poisonWorks = false;
    for (const username of USERS) await deliverEverything(username, waiting);
    await tellRows();
  } else {
    await liveThroughDisasters(story);
  }
  endLife();
}

void live();
