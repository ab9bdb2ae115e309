// Mixes kills, lost and wrong answers, put-off changes, a full disk, clock jumps, retries by hand and changes of user.
// MIX_RUNS=300 runs more seeds, and MIX_SEED=123 starts from that one; each test's name tells its seed.
import { createHash } from 'node:crypto';

import * as v from 'valibot';

import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { liveAllLives, prepareMix, SEEDS } from '@/testing/disaster-mix/life';
import { photoContent, type Deed, type Memories, type News, type Payload } from '@/testing/disaster-mix/story';
import type { PhoneProcess } from '@/testing/phone-process';

import { startServer, type StandIn } from '../../../server';
import { mutation } from '../../../server/core/mutation';
import { Refusal } from '../../../server/core/reply';
import { createRandom } from '../../../server/demo/random';

let newPhone: () => PhoneProcess;
beforeAll(() => {
  newPhone = prepareMix(require.resolve('@/testing/disaster-mix/phone'));
});

const deedsIn = (payload: unknown) => Object.values((payload as Payload).changes);
const numbers = (deeds: readonly Deed[]) => deeds.map(({ number }) => number).sort((a, b) => a - b);

/** Refuses what comes before its record or after its patrol's end, and puts changes off at random while `isMoody`. */
function startMoodyServer(seed: number, isMoody: () => boolean): Promise<StandIn> {
  const random = createRandom(seed);
  const inConflictBefore = new Set<number>();
  const open = new Set<string>();

  const kinds = ['create', 'edit', 'workflow_transition', 'selesai'].map((action) =>
    mutation(`uji.${action}`, { payload: v.unknown() }, ({ state, user, resourceId, payload }) => {
      const deeds = deedsIn(payload);
      const { number, within = action === 'create' ? undefined : resourceId } = deeds[0]!;
      if (isMoody() && random.next() < 0.1) throw new Refusal(503, 'Sedang sibuk');
      if (isMoody() && random.next() < 0.05 && !inConflictBefore.has(number)) {
        inConflictBefore.add(number);
        throw new Refusal(409, 'Sudah diubah');
      }
      if (within && !open.has(within)) throw new Refusal(404, 'Tidak ada');
      if (deeds.some(({ refused }) => refused)) throw new Refusal(422, 'Tidak boleh');
      if (action === 'selesai') open.delete(resourceId);
      if (action !== 'create') return;
      open.add(resourceId);
      state.berfoto.temuan.set(resourceId, { id: resourceId, createdBy: user.id });
    }),
  );
  return startServer({ extra: kinds });
}

/** Returns what the officers were told is saved, and the outbox at the end. */
async function runMix(seed: number, server: StandIn, onLastLife: () => void) {
  const saved: Deed[] = [];
  let rows: Extract<News, { rows: unknown }>['rows'] = [];
  await liveAllLives<News>({
    phone: newPhone(),
    seed,
    server,
    onLastLife,
    memories: (): Memories => ({ saved }),
    after(news) {
      saved.push(...news.flatMap((one) => ('saved' in one ? one.saved : [])));
      for (const one of news) if ('rows' in one) rows = one.rows;
      const shownAsSent = news
        .flatMap((one) => ('rows' in one ? one.rows : []))
        .filter((row) => row.status === 'sync_scheduled');
      const applied = server.ledger.applied.flatMap(({ payload }) => deedsIn(payload));
      expect(numbers(applied)).toEqual(expect.arrayContaining(numbers(shownAsSent.flatMap(({ deeds }) => deeds))));
    },
  });
  return { saved, rows };
}

function expectOrderAndOwner({ ledger }: StandIn): void {
  const latest = new Map<string, number>();
  const applied = new Set<number>();
  for (const { payload, username } of ledger.applied) {
    for (const deed of deedsIn(payload)) {
      // This also says that nothing came twice.
      expect(deed).toMatchObject({ username, number: Math.max(deed.number, (latest.get(deed.resourceId) ?? 0) + 1) });
      if (deed.after) expect(applied).toContain(deed.after);
      latest.set(deed.resourceId, deed.number);
      applied.add(deed.number);
    }
  }
}

/** Each place holds the photo of the last applied deed that brought one, and no other place holds any. */
function expectNewestPhotos({ ledger }: StandIn, applied: readonly Deed[]): void {
  const hashOf = (deed: Deed) => createHash('sha256').update(photoContent(deed)).digest('hex');
  const wanted = applied.flatMap((deed) =>
    deed.photo === undefined ? [] : [[`${deed.resourceId}/${deed.photo}`, hashOf(deed)]],
  );
  const placed = ledger.photos.map(({ resourceId, index, hash }) => [`${resourceId}/${index}`, hash]);
  expect(Object.fromEntries(placed)).toEqual(Object.fromEntries(wanted));
}

test.concurrent.each(SEEDS)('nothing is lost, doubled, reordered or stranded with seed %i', async (seed) => {
  let isMoody = true;
  const server = await startMoodyServer(seed, () => isMoody);
  const { saved, rows } = await runMix(seed, server, () => (isMoody = false)).finally(server.close);

  const applied = server.ledger.applied.flatMap(({ payload }) => deedsIn(payload));
  const givenUp = rows.filter(({ status }) => GIVEN_UP.includes(status)).flatMap(({ deeds }) => deeds);
  const accountedFor = new Set(numbers([...applied, ...givenUp]));
  // A refused submission goes once a later one of its record was accepted.
  const isOutdated = ({ number, after, resourceId }: Deed) =>
    after && applied.some((later) => later.after && later.resourceId === resourceId && later.number > number);
  expect(saved.filter((deed) => !accountedFor.has(deed.number) && !isOutdated(deed))).toEqual([]);

  // Only a refused edit may cost its record any work, and nothing that arrived is shown as failed.
  const withRefusal = new Set(givenUp.filter(({ refused }) => refused).map(({ resourceId }) => resourceId));
  expect(givenUp.filter(({ resourceId }) => !withRefusal.has(resourceId))).toEqual([]);
  expect(numbers(givenUp).filter((number) => numbers(applied).includes(number))).toEqual([]);

  expectOrderAndOwner(server);
  expectNewestPhotos(server, applied);
});
