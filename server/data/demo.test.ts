import * as v from 'valibot';
import * as app from '@/shared/schemas';
import { startServer, type StandIn } from '../index';
import { signIn } from '../testing/client';

// 07.30 on a Monday in WITA, when it is still Sunday in UTC and nobody has written a report yet.
const NOW = Date.parse('2026-01-04T23:30:00Z');

let server: StandIn;
let send: Awaited<ReturnType<typeof signIn>>;
beforeAll(async () => {
  server = await startServer({ data: 'demo', now: () => NOW });
  send = await signIn(server, 'adi');
});
afterAll(() => server.close());

/** Fails when the answer doesn't fit. */
const read = async (path: string, schema: v.GenericSchema) => v.parse(schema, (await send(`GET /api/${path}`)).body);

test.each([
  ['aset-gardu?limit=5000', app.garduListResponseSchema],
  ['master-penyulang', app.masterPenyulangListResponseSchema],
  ['master-jenis-pohon', app.masterJenisPohonListResponseSchema],
  ['master-unit', app.masterUnitListResponseSchema],
  ['master-pekerjaan-jtm', app.masterPekerjaanJtmListResponseSchema],
  ['master-pekerjaan-gardu', app.masterPekerjaanGarduListResponseSchema],
  ['master-material', app.masterMaterialListResponseSchema],
])('the app understands %s', async (path, schema) => {
  expect(await read(path, schema)).toMatchObject({ total: expect.any(Number) });
});

test.each([
  ['eksekusi-row', app.eksekusiRowListResponseSchema, app.eksekusiRowSchema],
  ['eksekusi-p0', app.eksekusiP0ListResponseSchema, app.eksekusiP0Schema],
  ['kms-row', app.kmsRowListResponseSchema, app.kmsRowSchema],
  ['penebangan-ekstra', app.penebanganEkstraListResponseSchema, app.penebanganEkstraSchema],
  ['pemeliharaan-jtmr', app.pemeliharaanJtmrListResponseSchema, app.pemeliharaanJtmrDetailResponseSchema],
  ['pemeliharaan-gardu', app.pemeliharaanGarduListResponseSchema, app.pemeliharaanGarduDetailResponseSchema],
  ['pengukuran-gardu', app.pengukuranGarduListResponseSchema, app.pengukuranGarduDetailResponseSchema],
  ['penyeimbangan-gardu', app.penyeimbanganGarduListResponseSchema, app.penyeimbanganGarduDetailResponseSchema],
])('the app understands every report of %s, in all states and none from the future', async (family, list, detail) => {
  const { laporan } = (await read(`laporan-${family}`, list)) as { laporan: app.EksekusiRow[] };
  expect(new Set(laporan.map(({ status }) => status))).toEqual(
    new Set(['DRAFT', 'PENDING', 'REVISION', 'REJECT', 'CLOSED']),
  );
  expect(laporan[0]!.tanggal).toBe('2026-01-04');
  await Promise.all(laporan.map(({ id }) => read(`laporan-${family}/${id}`, detail)));
});
