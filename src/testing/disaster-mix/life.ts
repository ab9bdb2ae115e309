import type { StandIn } from '../../../server';
import { preparePhone, type PhoneProcess } from '../phone-process';
import { until } from '../until';

/** What a test wants of one life of the app. */
export interface Life {
  seed: number;
  number: number;
  /** The last life does no new work and meets no disasters: it only delivers. */
  isLast: boolean;
  /** No picture comes back, whatever the seed says of them. */
  ownPictures?: true;
}

const RUNS = Number(process.env.MIX_RUNS ?? 5);
// The normal run keeps its seeds, so that it fails because of a change and not by chance. A longer one tries new seeds.
const FIRST_SEED = Number(process.env.MIX_SEED ?? (process.env.MIX_RUNS ? Date.now() % 1_000_000 : 1));
export const SEEDS = Array.from({ length: RUNS }, (_, run) => FIRST_SEED + run);
export const LIVES = 4;

/** Bundles the script of a phone, and says which seeds the test tries. */
export function prepareMix(script: string): () => PhoneProcess {
  process.stdout.write(`Disaster mix: MIX_SEED=${FIRST_SEED} MIX_RUNS=${RUNS}\n`);
  return preparePhone(script);
}

interface Lives<News> {
  phone: PhoneProcess;
  seed: number;
  server: StandIn;
  /** What this life has to know of the earlier ones. */
  memories: () => object;
  onLastLife: () => void;
  /** Is given what a life has told, also one that was killed. */
  after: (news: News[]) => void;
}

/** Runs the app until it ends or is killed, and returns what it has told. */
export async function liveOnce<News>(phone: PhoneProcess, apiUrl: string, life: Life): Promise<News[]> {
  const lines = await phone.run({ secrets: {}, env: { EXPO_PUBLIC_API_URL: apiUrl, LIFE: JSON.stringify(life) } });
  return lines.map((line) => JSON.parse(line) as News);
}

/**
 * Waits until the server has answered all that a killed phone had sent. A busy machine may read it late, and a photo would then
 * take the place of one that others add after this life. Their own phones would notice, but here they have none.
 */
async function everythingAnswered({ url, ledger }: StandIn): Promise<void> {
  // The server takes connections in order, so after this request it knows of all earlier ones.
  await fetch(url);
  await until(() => ledger.received.every(({ status }) => status !== null));
}

/** Lets the app live and die several times. In the last life everything must arrive. */
export async function liveAllLives<News extends object>(lives: Lives<News>): Promise<void> {
  const { phone, seed, server, memories, onLastLife, after } = lives;
  let news: News[] = [];
  for (let number = 1; number <= LIVES; number++) {
    const life: Life = { seed, number, isLast: number === LIVES, ...memories() };
    if (life.isLast) onLastLife();
    news = await liveOnce(phone, server.url, life);
    await everythingAnswered(server);
    after(news);
  }
  phone.wipe();
  expect(news.filter((one) => 'stranded' in one)).toEqual([]);
  expect(news.at(-1)).toEqual({ finished: true });
}
