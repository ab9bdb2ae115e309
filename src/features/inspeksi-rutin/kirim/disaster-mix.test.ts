// Mixes the disasters of the queues with the real acts of a patrol. See docs/queues.md for how to run more seeds.
import { isDeepStrictEqual } from 'node:util';

import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { LIVES, liveAllLives, prepareMix, SEEDS } from '@/testing/disaster-mix/life';
import type { Content, Known, PatrolNews, PhoneView } from '@/testing/disaster-mix/patrol-story';
import { Told } from '@/testing/disaster-mix/told';
import { photoList } from '@/testing/disaster-mix/values';
import type { PhoneProcess } from '@/testing/phone-process';

import { startServer, type StandIn } from '../../../../server';
import { createRandom, type Random } from '../../../../server/demo/random';

let newPhone: () => PhoneProcess;
beforeAll(() => {
  newPhone = prepareMix(require.resolve('@/testing/disaster-mix/patrol-phone'));
});

const hashes = (urls: readonly string[], seed: number) =>
  photoList(
    seed,
    urls.map((url) => url.split('/')[2]!),
  );

/**
 * Between two lives of the phone, the officers' leader ends what still runs, deletes what looks empty, restores what was
 * cancelled, and writes notes into points.
 */
function lead({ state }: StandIn, random: Random, told: Told<Content>): void {
  for (const sesi of [...state.inspeksiRutin.values()]) {
    if (random.next() < 0.4) continue;
    // Nobody can continue a late entry, so its results would stay behind.
    if (sesi.sumber === 'WEB' && sesi.hasil.length > 0) continue;
    if (sesi.status === 'AKTIF') Object.assign(sesi, { status: 'SELESAI', selesaiAt: sesi.mulaiAt });
    else if (sesi.status === 'DIBATALKAN') Object.assign(sesi, { status: 'SELESAI', alasanBatal: null });
    if (sesi.hasil.length === 0) state.inspeksiRutin.delete(sesi.id);
    for (const hasil of sesi.hasil) {
      if (random.next() < 0.7) continue;
      const note = `oleh TL ${random.next()}`;
      hasil.catatan = note;
      // A correction of the officer's that is still on its way may replace it.
      const known = told.possible.get(hasil.id) ?? [];
      told.possible.set(hasil.id, [...known, ...known.flatMap((one) => (one ? { ...one, note } : []))]);
    }
  }
}

function contentOf({ state }: StandIn, id: string, seed: number): Known {
  const hasil = state.hasilInspeksiRutin.get(id);
  if (!hasil) return null;
  const { catatan, fotoUrl, fotoEvidenUrls, pengukuran } = hasil;
  return {
    note: catatan ?? '',
    photo: hashes([fotoUrl ?? ''], seed)[0]!,
    evidence: hashes(fotoEvidenUrls, seed),
    measured: hashes(pengukuran?.flatMap(({ fotoUrls }) => fotoUrls) ?? [], seed),
  };
}

/** Where the phone's sessions and its outbox tell different stories. */
function contradictions({ running, results, withoutPhoto, rows }: PhoneView, applied: ReadonlySet<string>): string[] {
  const has = (type: string, id: string) => rows.some((row) => row.type === type && row.resourceId === id);
  const known = (type: string, id: string) => has(type, id) || applied.has(`${type} ${id}`);
  // A refused end hasn't ended anything, and the continuation after it may have arrived long ago.
  const lastOf = (id: string) =>
    rows.filter(({ resourceId, status }) => resourceId === id && !GIVEN_UP.includes(status)).at(-1)?.type;
  const lost = rows.filter(
    ({ type, status, resourceId: id }) =>
      type === 'inspeksi_rutin.hasil' &&
      status !== 'sync_scheduled' &&
      !results.includes(id) &&
      !has('inspeksi_rutin.hasil_hapus', id),
  );
  return [
    ...results.filter((id) => !known('inspeksi_rutin.hasil', id)).map((id) => `${id} will never be sent`),
    ...lost.map(({ resourceId }) => `${resourceId} is sent, but not shown`),
    ...withoutPhoto.map((id) => `${id} has lost its photo`),
    ...running.filter((id) => !known('inspeksi_rutin.mulai', id)).map((id) => `${id} was never begun`),
    ...running
      .filter((id) => ['inspeksi_rutin.selesai', 'inspeksi_rutin.batal'].includes(lastOf(id) ?? ''))
      .map((id) => `${id} runs on after its end`),
  ];
}

test.concurrent.each(SEEDS)(
  'sessions and outbox agree after every kill, and each result arrives as it was saved, with seed %i',
  async (seed) => {
    const server = await startServer({ now: () => Date.UTC(2026, 0, 6) });
    const told = new Told<Content>();
    const wrong: unknown[] = [];
    const left: string[] = [];
    const random = createRandom(seed);
    let livesLeft = LIVES;
    await liveAllLives<PatrolNews>({
      phone: newPhone(),
      seed,
      server,
      onLastLife() {},
      memories: () => ({}),
      after(news) {
        told.hear(news.filter((one) => 'id' in one));
        const applied = new Set(server.ledger.applied.map(({ type, resourceId }) => `${type} ${resourceId}`));
        wrong.push(...news.flatMap((one) => ('phone' in one ? contradictions(one.phone, applied) : [])));
        left.push(...news.flatMap((one) => ('cancelled' in one ? one.cancelled : [])));
        if (--livesLeft > 0) lead(server, random, told);
      },
    }).finally(server.close);

    const different = [...told.possible]
      .filter(([id]) => !left.includes(id))
      .map(([id, known]) => ({ id, known, atServer: contentOf(server, id, seed) }))
      .filter(({ known, atServer }) => !known.some((one) => isDeepStrictEqual(one, atServer)));
    expect({ wrong, different }).toEqual({ wrong: [], different: [] });
  },
);
