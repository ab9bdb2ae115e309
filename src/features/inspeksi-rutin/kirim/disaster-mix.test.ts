// Mixes the disasters of the queues with the real acts of a patrol. See docs/queues.md for how to run more seeds.
import { isDeepStrictEqual } from 'node:util';

import { liveAllLives, prepareMix, SEEDS } from '@/testing/disaster-mix/life';
import type { Content, Known, PatrolNews, PhoneView } from '@/testing/disaster-mix/patrol-story';
import { Told } from '@/testing/disaster-mix/told';
import type { PhoneProcess } from '@/testing/phone-process';

import { startServer, type StandIn } from '../../../../server';

let newPhone: () => PhoneProcess;
beforeAll(() => {
  newPhone = prepareMix(require.resolve('@/testing/disaster-mix/patrol-phone'));
});

const hashes = (urls: readonly string[]) => urls.map((url) => url.split('/')[2]!).sort();

function contentOf({ state }: StandIn, id: string): Known {
  const hasil = state.hasilInspeksiRutin.get(id);
  if (!hasil) return null;
  const { catatan, fotoUrl, fotoEvidenUrls } = hasil;
  return { note: catatan ?? '', photo: hashes([fotoUrl ?? ''])[0]!, evidence: hashes(fotoEvidenUrls) };
}

/** Where the phone's sessions and its outbox tell different stories. */
function contradictions({ running, results, withoutPhoto, rows }: PhoneView, applied: ReadonlySet<string>): string[] {
  const has = (type: string, id: string) => rows.some((row) => row.type === type && row.resourceId === id);
  const known = (type: string, id: string) => has(type, id) || applied.has(`${type} ${id}`);
  const lastOf = (id: string) => rows.filter(({ resourceId }) => resourceId === id).at(-1)?.type;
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
    await liveAllLives<PatrolNews>({
      phone: newPhone(),
      seed,
      apiUrl: server.url,
      onLastLife() {},
      memories: () => ({}),
      after(news) {
        told.hear(news.filter((one) => 'id' in one));
        const applied = new Set(server.ledger.applied.map(({ type, resourceId }) => `${type} ${resourceId}`));
        wrong.push(...news.flatMap((one) => ('phone' in one ? contradictions(one.phone, applied) : [])));
      },
    }).finally(server.close);

    const different = [...told.possible]
      .map(([id, known]) => ({ id, known, atServer: contentOf(server, id) }))
      .filter(({ known, atServer }) => !known.some((one) => isDeepStrictEqual(one, atServer)));
    expect({ wrong, different }).toEqual({ wrong: [], different: [] });
  },
  180_000,
);
