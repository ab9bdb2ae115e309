import * as v from 'valibot';

import { resetDbConnection } from '@/shared/db/sqlite';
import { stopClock } from '@/testing/clock';
import { batchSizes, enqueueTestChange, enqueueTestChanges } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { mutation } from '../../../../server/core/mutation';
import { getMutation, getMutations } from '../queue/baca';
import { tickSekali } from './worker';

const BATCH = '/api/mutations/batch';

const realFetch = globalThis.fetch;
const kirim = jest.spyOn(globalThis, 'fetch');
const standIn = withStandIn({ extra: [mutation('uji.ubah', { payload: v.unknown() }, () => {})] });

beforeEach(async () => {
  stopClock();
  kirim.mockClear().mockImplementation(realFetch);
  await emptyPhone();
  standIn.signIn();
});
afterEach(() => jest.useRealTimers());
afterAll(resetDbConnection);

/** Ticks as the timer does in front, until so many changes have arrived. Returns the seconds that took. */
async function secondsUntilApplied(count: number): Promise<number> {
  for (let seconds = 0; seconds < 3600; seconds += 5) {
    await tickSekali();
    if (standIn.server.ledger.applied.length >= count) return seconds;
    jest.advanceTimersByTime(5000);
  }
  return Infinity;
}

function failRequestsWith(resourceId: string, status: number): void {
  kirim.mockImplementation((address, init) =>
    (init!.body as string).includes(`"${resourceId}"`)
      ? Promise.resolve(Response.json({}, { status }))
      : realFetch(address, init),
  );
}

test.each([
  [500, 0, 3],
  [500, 14, 10],
  [413, 12, 12],
])(
  'when requests fail with %i because of one change, the %i before and %i after it arrive within about a minute',
  async (code, before, after) => {
    await enqueueTestChanges(before);
    const rusak = await enqueueTestChange('rusak');
    await enqueueTestChanges(after, 'lain');
    failRequestsWith('rusak', code);
    expect(await secondsUntilApplied(before + after)).toBeLessThanOrEqual(70);
    const others = (await getMutations()).filter(({ id }) => id !== rusak);
    expect(Math.max(...others.map(({ attempts }) => attempts))).toBeLessThanOrEqual(2);

    // The bad change is never given up. It climbs the ladder alone, and a new one goes in the same tick.
    await secondsUntilApplied(Infinity);
    expect(await getMutation(rusak)).toMatchObject({ status: 'pending', batch_limit: 1 });
    jest.setSystemTime((await getMutation(rusak))!.next_retry_at!);
    await enqueueTestChange('baru');
    expect(await secondsUntilApplied(before + after + 1)).toBe(0);
    expect((await getMutation(rusak))!.next_retry_at).toBe(Date.now() + 600_000);
  },
);

test('on a line too thin for twenty changes in one request, fewer go at a time', async () => {
  await enqueueTestChanges(45);
  kirim.mockImplementation((address, init) => {
    const { mutations } = JSON.parse(init!.body as string) as { mutations: unknown[] };
    if (mutations.length <= 12) return realFetch(address, init);
    jest.advanceTimersByTime(45_000);
    return Promise.reject(new Error('aborted'));
  });
  expect(await secondsUntilApplied(45)).toBeLessThanOrEqual(60);
});

test('the batch that was really sent is tried once more, and then halved', async () => {
  await enqueueTestChanges(6);
  standIn.server.fail({ path: BATCH, how: { status: 500 }, times: 3 });
  await secondsUntilApplied(6);
  expect(batchSizes(kirim)).toEqual([6, 6, 3, 2, 4]);
});

test('after the server was down for an hour, the batches grow again as soon as one gets through', async () => {
  await enqueueTestChanges(45);
  const recover = standIn.server.fail({ path: BATCH, how: { status: 500 }, times: Infinity });
  await secondsUntilApplied(1);
  recover();
  kirim.mockClear();
  expect(await secondsUntilApplied(45)).toBeLessThanOrEqual(600);
  expect(batchSizes(kirim)).toEqual([1, 2, 4, 8, 16, 14]);
});
