/*
 * Checks the reading side of the reports against a server with demo data: who sees which reports,
 * which requests are refused, and how filters and order work. Expected lists come straight from
 * the server's state through `stored`, not from the API. The tests share one server and only read
 * reports from it, so none depends on another.
 */
import { startServer, type StandIn } from '../../index';
import { signIn } from '../../testing/client';
import { type NamaKeluarga } from './keluarga';
import { type Laporan } from './laporan';

let server: StandIn;
beforeAll(async () => {
  server = await startServer({ data: 'demo' });
});
afterAll(() => server.close());

const open = async (username: string, path: string) => {
  const { status, body } = await (await signIn(server, username))(`GET /api/laporan-${path}`);
  // `status` comes last, so that the HTTP status replaces the report's own `status` when the body
  // is a single report.
  return { ...(body as { total: number; laporan: Laporan[] }), status };
};
const stored = (family: NamaKeluarga) => [...server.state.laporan[family].values()];

test.each([
  ['adi', 'eksekusi-p0', 'all units', () => true],
  ['budi', 'eksekusi-p0', 'a UP3', ({ up3 }: Laporan) => up3 === 'Lawaro'],
  ['fajar', 'eksekusi-p0', 'a ULP', ({ ulp }: Laporan) => ulp === 'Lawaro Kota'],
  ['hadi', 'eksekusi-p0', 'a sub-ULP', ({ subUlp }: Laporan) => subUlp === 'Lawaro Utara'],
] as const)('%s sees reports of %s in %s', async (username, family, _, belongs) => {
  const own = stored(family).filter(belongs);
  const { total, laporan } = await open(username, `${family}?limit=3`);
  // The total counts all matches, while the page stops at the limit of 3.
  expect([total, laporan.length]).toEqual([own.length, 3]);

  const foreign = stored(family).find((report) => !belongs(report));
  expect((await open(username, `${family}/${own[0]!.id}`)).status).toBe(200);
  // For adi every report belongs, so there is no foreign one to open.
  if (foreign) expect((await open(username, `${family}/${foreign.id}`)).status).toBe(403);
});

test('keeps families from roles that have no part in them', async () => {
  for (const [username, path, status] of [
    ['joko', 'eksekusi-row', 200],
    ['joko', 'eksekusi-p0', 403],
    ['hadi', 'eksekusi-row', 403],
    ['indra', 'kms-row', 403],
    ['lina', 'pengukuran-gardu', 403],
    ['adi', 'constructor', 404],
    ['adi', 'eksekusi-row/tidak-ada', 404],
    ['adi', 'eksekusi-row?limit=10001', 400],
  ] as const) {
    // The path is compared too, so that a failure names its row.
    expect([path, (await open(username, path)).status]).toEqual([path, status]);
  }
});

test('narrows a list by days, unit and status, newest first', async () => {
  // The range holds reports only if entry 140 is no later than entry 5.
  const [from, to] = [stored('kms-row')[140]!.tanggal, stored('kms-row')[5]!.tanggal];
  const { laporan } = await open('adi', `kms-row?from=${from}&to=${to}&ulp=ULP%20Lawaro%20Kota&status=CLOSED`);
  const wanted = stored('kms-row').filter(
    ({ tanggal, ulp, status }) => tanggal >= from && tanggal <= to && ulp === 'Lawaro Kota' && status === 'CLOSED',
  );
  // Sets ignore the order, which is checked separately below.
  expect(new Set(laporan.map(({ id }) => id))).toEqual(new Set(wanted.map(({ id }) => id)));
  const times = laporan.map(({ createdAt }) => createdAt);
  expect(times).toEqual([...times].sort().reverse());
});
