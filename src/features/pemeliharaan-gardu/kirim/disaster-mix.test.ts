// Mixes the disasters of the queues with the report's own form. See docs/queues.md for how to run more seeds.
import { isDeepStrictEqual } from 'node:util';

import { liveAllLives, prepareMix, SEEDS } from '@/testing/disaster-mix/life';
import type { Content, Known, ReportMemories, ReportNews } from '@/testing/disaster-mix/report-story';
import { ADMINISTRATOR, COLLEAGUES_ROW, withWrongRows } from '@/testing/disaster-mix/rows';
import { photoList } from '@/testing/disaster-mix/values';
import type { PhoneProcess } from '@/testing/phone-process';
import { openSession } from '@/testing/stand-in';

import { startServer, type StandIn } from '../../../../server';
import { RUTE } from '../data';

let newPhone: () => PhoneProcess;
beforeAll(() => {
  newPhone = prepareMix(require.resolve('@/testing/disaster-mix/report-phone'));
});

/** What each report may hold by what its officer was told. It is more than one thing after a save that a kill cut short. */
class Told {
  readonly possible = new Map<string, Known[]>();
  readonly doomed = new Set<string>();
  readonly surprises: object[] = [];
  /** The pictures that each report's own list has had. */
  private readonly had = new Map<string, Set<string>>();
  /** The reports whose own list has had one of them twice. */
  private readonly twice = new Set<string>();

  /**
   * Whether a report is as its officer may know it. A form shows the same picture once in the substation's list. Whoever replaces all that
   * he sees there has one photo too few, and an old one stays. None that he has left there is missing.
   */
  fits(id: string, report: Known): boolean {
    const had = this.twice.has(id) ? this.had.get(id) : null;
    return (this.possible.get(id) ?? [null]).some((known) => {
      const gardu = report?.gardu.filter((hash) => known?.gardu.includes(hash) || !had?.has(hash));
      return isDeepStrictEqual(known, report && { ...report, gardu });
    });
  }

  /** Who picks a picture again has it twice too, as long as the server still has the one that he has taken out. */
  private notePictures(id: string, { gardu }: Content): void {
    const had = this.had.get(id) ?? new Set();
    const known = this.possible.get(id) ?? [];
    if (gardu.some((hash) => had.has(hash) && !known.some((one) => one?.gardu.includes(hash)))) this.twice.add(id);
    this.had.set(id, new Set([...had, ...gardu]));
  }

  hear(news: readonly ReportNews[]): void {
    const running = new Map<string, Known>();
    for (const { id, saving, saved, failed, opened, twice = [] } of news) {
      const known = this.possible.get(id) ?? [null];
      if (twice.length > 0) this.twice.add(id);
      if (opened && !this.fits(id, opened)) this.surprises.push({ id, known, opened });
      if (opened) this.possible.set(id, [opened]);
      if (saving !== undefined) running.set(id, saving);
      if (saving) this.notePictures(id, saving);
      if (saving === null) this.doomed.add(id);
      if (saved !== undefined) this.possible.set(id, [saved]);
      // A delete whose answer was lost has happened, although the officer is told that it failed.
      if (failed && running.get(id) === null) this.possible.set(id, [...known, null]);
      if (failed || saved !== undefined) running.delete(id);
    }
    for (const [id, saving] of running) this.possible.set(id, [...(this.possible.get(id) ?? [null]), saving]);
  }

  memories = (): ReportMemories => ({
    reports: [...this.possible].filter(([, known]) => known.some((one) => one !== null)).map(([id]) => id),
    doomed: [...this.doomed],
  });
}

function contentOf({ state }: StandIn, id: string, seed: number): Known {
  const hashes = (urls: unknown) =>
    photoList(
      seed,
      (urls as string[]).map((url) => url.split('/')[2]!),
    );
  const report = state.laporan[RUTE].get(id);
  if (!report) return null;
  const eviden: Content['eviden'] = {};
  for (const row of report.eviden ?? []) eviden[String(row.jenis)] = hashes(row.fotoSebelumUrls);
  const rows = report.items!.filter(({ item }) => !String(item).startsWith(COLLEAGUES_ROW));
  const items = Object.fromEntries(rows.map(({ item, jumlah }) => [String(item), Number(jumlah)]));
  return { note: String(report.keterangan), items, gardu: hashes(report.fotoSebelumUrls), eviden };
}

test.concurrent.each(SEEDS)('the server has each report as its officer was told, with seed %i', async (seed) => {
  const server = await startServer();
  openSession(server, ADMINISTRATOR);
  const told = new Told();
  await liveAllLives<ReportNews>({
    phone: newPhone(),
    seed,
    server,
    onLastLife() {},
    memories: told.memories,
    after: (news) => told.hear(news.filter((one) => 'id' in one)),
  }).finally(server.close);

  expect(told.surprises).toEqual([]);
  const wrong = [...told.possible]
    .map(([id, known]) => ({ id, known, atServer: contentOf(server, id, seed) }))
    .filter(({ id, atServer }) => !told.fits(id, atServer));
  expect(wrong).toEqual([]);
  expect(withWrongRows(server)).toEqual([]);
});
